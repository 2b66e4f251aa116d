/**
 * For pictures, whose text doesn't wrap by itself. What doesn't fit is cut, with a mark that says so.
 * @param width characters in a line
 */
export function wrapToLines(text: string, width: number, maxLines: number): string[] {
  const lines: string[] = [];
  let line = '';
  for (const whole of text.split(' ')) {
    const word = whole.length > width ? `${whole.slice(0, width - 1)}-` : whole;
    const longer = line ? `${line} ${word}` : word;
    if (longer.length <= width) line = longer;
    else {
      lines.push(line);
      line = word;
    }
  }
  if (line) lines.push(line);
  if (lines.length <= maxLines) return lines;
  return [...lines.slice(0, maxLines - 1), `${lines[maxLines - 1].slice(0, width - 1)}…`];
}
