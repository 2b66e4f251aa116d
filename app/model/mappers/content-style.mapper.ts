/*
 * Maps the places of a picture and its caption, keeping a missing style apart from an incomplete
 * one.
 */
import type { ContentStyle } from '../contents/content-style';
import { type Incomplete, given } from './reading';
import type { ContentStyleRecord } from './records/media.record';

export function fromContentStyleDto(record: Incomplete<ContentStyleRecord> | null | undefined): ContentStyle | undefined {
  // No style stays undefined; only a style that exists gets defaults, field by field: an empty
  // record becomes 'center' and 'bottom-middle'.
  if (!record) return undefined;
  return {
    mainContentPosition: given(record.mainContentPosition, 'center', 'place of a picture'),
    textContentPosition: given(record.textContentPosition, 'bottom-middle', 'place of a caption'),
  };
}

export function toContentStyleRequest(style: ContentStyle | undefined): ContentStyleRecord | undefined {
  return style && { mainContentPosition: style.mainContentPosition, textContentPosition: style.textContentPosition };
}
