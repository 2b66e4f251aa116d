import type { BoxedContentStyle } from '../boxed-contents/boxed-content-style';
import type { BoxLocation } from './box-location';

/** A box that opens an attachment of the panel or an outside address. The only box without a `type`. */
export class BoxedLinkContent {
  constructor(
    readonly order: number,
    readonly location: BoxLocation,
    readonly attachmentId: number | undefined,
    readonly externalLink: string | undefined,
    readonly text: string,
    /** Absent: the panel's frame. */
    readonly style?: BoxedContentStyle,
  ) {}
}
