/** Removes "(…)" within a line; the gap that is left shrinks to one blank. */
export function removeParenthesizedText(text: string): string {
  return text.replace(/\(.*?\)/g, '').replace(/\s{2,}/g, ' ');
}
