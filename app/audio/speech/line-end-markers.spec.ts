/*
 * Checks that markers and line breaks stay together while somebody edits a marked text. Each case
 * gives the text before and after an edit and what mergeEdit should make of it, with the caret
 * drawn into the text.
 */
import { markLineEnds, mergeEdit, withoutMarkers } from './line-end-markers';

/** "|" is the caret. */
function edit(before: string, after: string): string {
  const caret = after.indexOf('|');
  const merged = mergeEdit(before, { text: after.replace('|', ''), selection: [caret, caret] });
  // Cuts at both ends of the selection, so if they differed, characters would be missing and the
  // case would fail. For "ab\n|" the caret moves from 3 to 4, behind the added marker.
  return `${merged.text.slice(0, merged.selection[0])}|${merged.text.slice(merged.selection[1])}`;
}

it.each([
  ['Enter at the end', 'ab', 'ab\n|', 'ab¶\n|'],
  ['Enter before a marker', 'ab¶\nc', 'ab\n|¶\nc', 'ab¶\n|¶\nc'],
  ['Enter behind a marker', 'ab¶\nc', 'ab¶\n|\nc', 'ab¶\n|¶\nc'],
  ['the marker removed', 'ab¶\ncd', 'ab|\ncd', 'ab|cd'],
  ['the line break removed', 'ab¶\ncd', 'ab¶|cd', 'ab|cd'],
  ['one of two empty lines removed', '¶\n¶\nx', '|\n¶\nx', '|¶\nx'],
  ['the marker overwritten', 'ab¶\ncd', 'abx|\ncd', 'abx|cd'],
  ['typed between marker and line break', 'ab¶\n', 'ab¶x|\n', 'abx|¶\n'],
  ['typed between them on an empty first line', '¶\n', '¶x|\n', 'x|¶\n'],
  ['lines pasted over everything', 'ab¶\ncd', 'x\ny¶\nz|', 'x¶\ny¶\nz|'],
  ['everything removed', 'ab¶\ncd', '|', '|'],
])('keeps line breaks and their markers together: %s', (_, before, after, expected) => {
  expect(edit(before, after)).toBe(expected);
});

it('gives back the text as it was', () => {
  expect(markLineEnds('a\r\nb')).toBe('a¶\nb');
  expect(withoutMarkers('a¶\nb')).toBe('a\nb');
});
