/*
 * Holds an input box's id, place, look and placeholder as plain data; a null style is kept as
 * null, not resolved here.
 */
import type { BoxedContentStyle } from '../boxed-contents/boxed-content-style';
import type { BoxLocation } from './box-location';
import { Content } from './content';

export class InputboxContent extends Content {
  constructor(
    readonly id: number,
    readonly location: BoxLocation,
    /** Null: the panel's frame. */
    readonly style: BoxedContentStyle | null,
    readonly placeholder: string,
  ) {
    super('InputboxContent');
  }
}
