import type { BoxedContentStyle } from '../boxed-contents/boxed-content-style';
import type { AudioContent } from './audio-content';
import type { BoxLocation } from './box-location';
import { Content } from './content';

export class BoxedAudioContent extends Content {
  constructor(
    /** Place in the order in which the boxes of a page play. */
    readonly order: number,
    readonly location: BoxLocation,
    readonly audioContent: AudioContent | null,
    /** Null: the panel's frame. */
    readonly style: BoxedContentStyle | null,
    /** Starts together with the box before it. */
    readonly playWithPreviousSimultaneously: boolean,
    /** Seconds. */
    readonly playAfterDelay: number,
  ) {
    super('BoxedAudioContent');
  }
}
