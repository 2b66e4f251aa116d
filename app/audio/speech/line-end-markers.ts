/** Shows where a line ends, and with it a pause of the voice. Stands directly before each line break. */
const MARKER = '¶';

export function markLineEnds(text: string): string {
  return text.replace(/\r?\n/g, `${MARKER}\n`);
}

export function withoutMarkers(text: string): string {
  return text.replaceAll(MARKER, '');
}

export interface EditedText {
  text: string;
  /** Where the selection begins and ends; equal for a mere caret. */
  selection: readonly [number, number];
}

/**
 * Puts the markers right after somebody has written in a marked text. Marker and line break are one thing to them: with
 * one the other goes, and nothing gets between the two.
 */
export function mergeEdit(before: string, { text, selection }: EditedText): EditedText {
  const shorter = Math.min(before.length, text.length);
  let start = 0;
  while (start < shorter && before[start] === text[start]) start++;
  let end = 0;
  while (end < shorter - start && before.at(-end - 1) === text.at(-end - 1)) end++;

  // The last thing that was removed is the marker of the line break behind it.
  const removed = before.slice(start, before.length - end);
  const hasOrphan = removed.endsWith(MARKER) && end > 0 && before.at(-end) === '\n';
  const orphan = hasOrphan ? text.length - end : text.length;

  const marked = (length: number) => markLineEnds(withoutMarkers(text.slice(0, Math.min(length, orphan)) + text.slice(orphan + 1, length)));
  return { text: marked(text.length), selection: [marked(selection[0]).length, marked(selection[1]).length] };
}
