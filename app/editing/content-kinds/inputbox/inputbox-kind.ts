/*
 * Builds an input box with a placeholder and links such boxes to their list in the picture's
 * request.
 */
import type { InputboxContentRequest } from '../../../model/mappers/records/boxed-content.record';
import { locationOf } from '../shared/new-box';
import type { BoxKind } from '../content-kind';

/**
 * Only undefined brings in the default placeholder; an empty text stays empty.
 */
export function createInputbox(location = locationOf(30, 30), placeholder = 'Text eingeben'): InputboxContentRequest {
  return { location, style: null, placeholder };
}

export const inputboxKind: BoxKind<'InputboxContent'> = {
  name: 'Eingabefeld',
  icon: 'edit_square',
  read: (picture) => picture.inputboxContents,
  write: (picture, { content }) => picture.inputboxContents.push(content),
};
