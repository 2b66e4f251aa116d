/*
 * Builds a checkbox with an empty caption to its right and links such boxes to their list in the
 * picture's request.
 */
import type { CheckboxContentRequest } from '../../../model/mappers/records/boxed-content.record';
import { Direction } from '../../../model/options/direction';
import { locationOf } from '../shared/new-box';
import type { BoxKind } from '../content-kind';

/**
 * A font passed as undefined gives Arial too, which `ContentRequestFactory` relies on while it
 * knows no family.
 */
export function createCheckbox(location = locationOf(30, 30), fontFamily = 'Arial'): CheckboxContentRequest {
  return { location, style: null, caption: { text: '', position: Direction.East, style: { color: 'black', scale: 1, fontFamily } } };
}

export const checkboxKind: BoxKind<'CheckboxContent'> = {
  name: 'Checkbox',
  icon: 'select_check_box',
  read: (picture) => picture.checkboxContents,
  write: (picture, { content }) => picture.checkboxContents.push(content),
};
