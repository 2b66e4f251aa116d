import type { BoxedContentStyle } from '../boxed-contents/boxed-content-style';
import type { BoxLocation } from './box-location';
import { Content } from './content';
import type { WebContent } from './web-content';

export class BoxedWebVideoContent extends Content {
  constructor(
    /** Place in the order in which the boxes of a page play. */
    readonly order: number,
    readonly location: BoxLocation,
    readonly webContent: WebContent | null,
    /** Null: the panel's frame. */
    readonly style: BoxedContentStyle | null,
    readonly autoFullscreen: boolean,
    /** The box shows only while its video plays. */
    readonly transparencyMode: boolean,
    /** Starts together with the box before it. */
    readonly playWithPreviousSimultaneously: boolean,
    /** Seconds. */
    readonly playAfterDelay: number,
  ) {
    super('BoxedWebVideoContent');
  }
}
