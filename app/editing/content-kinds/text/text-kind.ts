import type { TextContentRecord, TextStyleRecord } from '../../../model/mappers/records/media.record';
import type { MainKind } from '../content-kind';

/** A colour, a font or a size that the system has none of takes the usual one. */
export function createTextStyle({ family, scale, color }: { family?: string; scale?: number; color?: string } = {}): TextStyleRecord {
  return {
    bold: false,
    italic: false,
    underline: false,
    fontFamily: family || 'Arial, sans-serif',
    scale: scale || 1,
    color: color || 'black',
  };
}

/** Stands on the page until somebody writes there. */
export const NEW_TEXT = 'Neuer Text';

export function createText(text = NEW_TEXT, style = createTextStyle()): TextContentRecord {
  return { text, style, position: 'Bottom' };
}

export const textKind: MainKind<'TextContent'> = {
  name: 'Text',
  icon: 'text',
  read: (request) => request.textContents,
  write: (request, { content }) => request.textContents.push(content),
};
