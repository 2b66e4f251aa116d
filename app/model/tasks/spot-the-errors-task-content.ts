import type { AudioContent } from '../contents/audio-content';
import { BoxedAudioContent } from '../contents/boxed-audio-content';
import { Content } from '../contents/content';
import type { ContentStyle } from '../contents/content-style';
import type { PictureContent } from '../contents/picture-content';
import type { TextContent } from '../contents/text-content';
import type { VideoContent } from '../contents/video-content';

/** An error on the task's picture: where it lies, and what plays when it is found. */
export class SpotTheErrorsArea extends BoxedAudioContent {}

export class SpotTheErrorsTaskContent extends Content {
  constructor(
    readonly errors: SpotTheErrorsArea[],
    readonly points: number,
    /** How many errors there are to find; the service counts them. */
    readonly errorCount: number | undefined,
    readonly pictureContent?: PictureContent,
    readonly textContent?: TextContent,
    readonly audioContent?: AudioContent,
    readonly videoContent?: VideoContent,
    readonly style?: ContentStyle,
    readonly thumbnailURL?: string,
  ) {
    super('SpotTheErrorsTaskContent');
  }
}
