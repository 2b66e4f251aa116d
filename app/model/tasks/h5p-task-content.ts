import type { AudioContent } from '../contents/audio-content';
import { Content } from '../contents/content';
import type { ContentStyle } from '../contents/content-style';
import type { PictureContent } from '../contents/picture-content';
import type { TextContent } from '../contents/text-content';
import type { VideoContent } from '../contents/video-content';

export class H5pTaskContent extends Content {
  constructor(
    /** The content's id on the H5P service. */
    readonly h5pContentId: string,
    readonly points: number,
    readonly maxPoints: number | undefined,
    readonly taskId: string,
    /** H5P library that plays the content. */
    readonly library: string,
    readonly textContent?: TextContent,
    readonly style?: ContentStyle,
    /** The service delivers none of these three. */
    readonly audioContent?: AudioContent,
    readonly videoContent?: VideoContent,
    readonly pictureContent?: PictureContent,
  ) {
    super('H5pTaskContent');
  }
}
