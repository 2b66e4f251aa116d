import type { BoxedContentStyle } from '../boxed-contents/boxed-content-style';
import type { AudioContent } from './audio-content';
import type { BoxLocation } from './box-location';
import { Content } from './content';
import type { PictureContent } from './picture-content';

export class BoxedPictureContent extends Content {
  constructor(
    /** Place in the order in which the boxes of a page play. */
    readonly order: number,
    readonly location: BoxLocation,
    /** How much the picture grows while the box is active. */
    readonly scaling: number,
    readonly audioContent: AudioContent | null,
    /** Absent where the stored reference is of no use any more. */
    readonly pictureContent: PictureContent | null | undefined,
    /** Null: the panel's frame. */
    readonly style: BoxedContentStyle | null,
    /** The box shows only while it is active. */
    readonly transparencyMode: boolean,
    /** Starts together with the box before it. */
    readonly playWithPreviousSimultaneously: boolean,
    /** Seconds. */
    readonly playAfterDelay: number,
  ) {
    super('BoxedPictureContent');
  }
}
