/*
 * Describes a checkbox placed on a page, with its frame and caption. Unlike the boxes that play,
 * it has an id but no order or delay.
 */
import type { BoxedContentStyle } from '../boxed-contents/boxed-content-style';
import type { BoxLocation } from './box-location';
import { Content } from './content';
import type { CheckboxCaption } from './text-content';

export class CheckboxContent extends Content {
  constructor(
    readonly id: number,
    readonly location: BoxLocation,
    /** Null: the panel's frame. */
    readonly style: BoxedContentStyle | null,
    readonly caption: CheckboxCaption,
  ) {
    super('CheckboxContent');
  }
}
