/** Lines of about `limit` characters, broken at blanks where there are some; a blank may follow the last character that fits. */
export function wrapText(text: string, limit = 25): string[] {
  let rest = text.trim();
  if (rest.length <= limit) return [text];
  const lines: string[] = [];
  while (rest.length > limit) {
    const blank = rest.lastIndexOf(' ', limit + 1);
    lines.push(rest.slice(0, blank > 0 ? blank : limit));
    rest = rest.slice(blank > 0 ? blank + 1 : limit);
  }
  return rest ? [...lines, rest] : lines;
}
