/*
 * Maps a styled text between its stored record and the model, filling gaps on reading and copying
 * fields on writing.
 */
import type { TextContent } from '../contents/text-content';
import { defaultFontFamily } from '../options/defaults';
import { type Incomplete, given } from './reading';
import type { TextContentRecord } from './records/media.record';

/**
 * No record gives undefined, so callers can tell "no text" from an empty one. A record without a
 * style still yields a complete one: not bold, default font, scale 1, black.
 */
export function fromTextContentDto(record: Incomplete<TextContentRecord> | null | undefined): TextContent | undefined {
  if (!record) return undefined;
  const style = given(record.style, {}, 'text style');
  return {
    text: given(record.text, '', 'text'),
    style: {
      bold: style.bold ?? false,
      italic: style.italic ?? false,
      underline: style.underline ?? false,
      fontFamily: given(style.fontFamily, defaultFontFamily, 'font of a text'),
      scale: given(style.scale, 1, 'size of a text'),
      color: given(style.color, 'black', 'colour of a text'),
    },
    position: given(record.position, 'Center', 'place of a text'),
  };
}

export function toTextContentRequest(content: TextContent): TextContentRecord {
  // The style is picked apart by name, so a further property on it isn't sent until it is added
  // here.
  const { bold, color, fontFamily, italic, scale, underline } = content.style;
  return {
    text: content.text,
    position: content.position,
    style: { bold, color, fontFamily, italic, scale, underline },
  };
}
