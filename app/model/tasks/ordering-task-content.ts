/*
 * Describes a task whose entries are to be brought into order. Each entry holds its own right
 * place, so the list `entriesToOrder` need not be in the right order itself. An `OrderingGuess`
 * lists entry ids by place, which calls for ids that are unique within the task.
 */
import type { AudioContent } from '../contents/audio-content';
import { Content } from '../contents/content';
import type { ContentStyle } from '../contents/content-style';
import type { PictureContent } from '../contents/picture-content';
import type { TextContent } from '../contents/text-content';
import type { VideoContent } from '../contents/video-content';

/**
 * Entries with the ids 7 and 5 and the order numbers 1 and 0 belong in the order 5, 7.
 * `rightOrder` takes a missing order number as 0.
 */
export class OrderingEntry {
  constructor(
    readonly id: number,
    /** The entry's place in the right order, counted from 0. */
    readonly orderNumber: number | undefined,
    readonly pictureContent?: PictureContent,
    readonly textContent?: TextContent,
    readonly audioContent?: AudioContent,
    readonly videoContent?: VideoContent,
    readonly style?: ContentStyle,
    /** Lies in its place from the start. */
    readonly isFixedAtStart = false,
  ) {}
}

export class OrderingTaskContent extends Content {
  constructor(
    readonly entriesToOrder: OrderingEntry[],
    readonly points: number,
    readonly pictureContent?: PictureContent,
    readonly textContent?: TextContent,
    readonly audioContent?: AudioContent,
    readonly videoContent?: VideoContent,
    readonly style?: ContentStyle,
    readonly thumbnailURL?: string,
  ) {
    super('OrderingTaskContent');
  }
}
