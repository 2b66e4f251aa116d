import type { BoxedContentStyle } from '../boxed-contents/boxed-content-style';
import type { BoxLocation } from './box-location';
import { Content } from './content';
import type { VideoContent } from './video-content';

export class BoxedVideoContent extends Content {
  constructor(
    /** Place in the order in which the boxes of a page play. */
    readonly order: number,
    readonly location: BoxLocation,
    readonly videoContent: VideoContent | null,
    /** Null: the panel's frame. */
    readonly style: BoxedContentStyle | null,
    /** The box shows only while its video plays. */
    readonly transparencyMode: boolean,
    /** Starts together with the box before it. */
    readonly playWithPreviousSimultaneously: boolean,
    /** Seconds. */
    readonly playAfterDelay: number,
  ) {
    super('BoxedVideoContent');
  }
}
