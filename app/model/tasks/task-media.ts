import type { AudioContent } from '../contents/audio-content';
import type { ContentStyle } from '../contents/content-style';
import type { PictureContent } from '../contents/picture-content';
import type { TextContent } from '../contents/text-content';
import type { VideoContent } from '../contents/video-content';

/** What a task, an answer or an item shows and plays; also a category of a category assignment. */
export class TaskMedia {
  constructor(
    readonly pictureContent?: PictureContent,
    readonly textContent?: TextContent,
    readonly audioContent?: AudioContent,
    readonly videoContent?: VideoContent,
    readonly style?: ContentStyle,
  ) {}
}
