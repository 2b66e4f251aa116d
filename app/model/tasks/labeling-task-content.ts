import type { AudioContent } from '../contents/audio-content';
import type { BoxLocation } from '../contents/box-location';
import { Content } from '../contents/content';
import type { ContentStyle } from '../contents/content-style';
import type { PictureContent } from '../contents/picture-content';
import type { TextContent } from '../contents/text-content';

export class LabelArrowStyle {
  constructor(
    readonly fillColor: string,
    /** Of the arrow's head, in pixels. */
    readonly width: number,
    readonly borderColor: string,
    readonly borderWidth: number,
  ) {}
}

export class LabelArrow {
  constructor(
    /** x and y are the arrow's tip. */
    readonly location: BoxLocation,
    readonly style: LabelArrowStyle,
  ) {}
}

/** A field on the task's picture that is to be filled in. */
export class LabelingLabel {
  constructor(
    readonly id: number,
    /** Any of them is accepted. */
    readonly correctTexts: string[],
    readonly location: BoxLocation,
    readonly arrows: LabelArrow[],
  ) {}
}

export class LabelingSuggestion {
  constructor(
    readonly textContent: TextContent,
    readonly audioContent?: AudioContent,
  ) {}
}

/** The only task without a video. */
export class LabelingTaskContent extends Content {
  constructor(
    readonly points: number,
    readonly labels: LabelingLabel[],
    readonly suggestions: LabelingSuggestion[],
    readonly pictureContent?: PictureContent,
    readonly textContent?: TextContent,
    readonly audioContent?: AudioContent,
    readonly style?: ContentStyle,
    readonly thumbnailURL?: string,
  ) {
    super('LabelingTaskContent');
  }
}
