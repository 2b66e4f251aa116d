/*
 * Describes a choice task and its possible answers. The answers carry no id: a
 * `MultipleChoiceGuess` names the chosen ones by their place, so reordering `answers` changes what
 * an existing guess means.
 */
import type { AudioContent } from '../contents/audio-content';
import { Content } from '../contents/content';
import type { ContentStyle } from '../contents/content-style';
import type { PictureContent } from '../contents/picture-content';
import type { TextContent } from '../contents/text-content';
import type { VideoContent } from '../contents/video-content';

export class MultipleChoiceAnswer {
  constructor(
    readonly correct: boolean,
    readonly pictureContent?: PictureContent,
    readonly textContent?: TextContent,
    readonly audioContent?: AudioContent,
    readonly videoContent?: VideoContent,
    readonly style?: ContentStyle,
  ) {}
}

/**
 * `hasMultipleCorrectAnswers` is handed in and not counted from the `correct` flags, so whoever
 * builds the task has to keep both in step.
 */
export class MultipleChoiceContent extends Content {
  /**
   * The arguments go by position: a task with a picture but no partial points needs null or
   * `undefined` in the fourth place.
   */
  constructor(
    readonly hasMultipleCorrectAnswers: boolean,
    readonly answers: MultipleChoiceAnswer[],
    readonly points: number,
    /** Points for each right choice; absent: all points or none. */
    readonly partialPoints?: number | null,
    readonly pictureContent?: PictureContent,
    readonly textContent?: TextContent,
    readonly audioContent?: AudioContent,
    readonly videoContent?: VideoContent,
    readonly style?: ContentStyle,
    readonly thumbnailURL?: string,
  ) {
    super('MultipleChoiceContent');
  }
}
