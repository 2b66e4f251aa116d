/** Leaves what can be spoken: letters and digits of any script, blanks and line breaks. */
export function cleanText(text: string): string {
  return text.replace(/[^\p{L}\p{Nd} \n]/gu, '').trim();
}

/** A file name made from the first line of a spoken text. */
export function speechFileName(text: string): string {
  const [firstLine] = cleanText(text).split('\n');
  return `${firstLine.replace(/[^A-Za-z0-9 ]/g, '').trim() || 'Audio'}.mp3`;
}

/** Makes a running text of the lines that were read from a picture; a line that ends a sentence keeps its break. */
export function joinRecognisedLines(lines: readonly string[]): string {
  const texts = lines.map((line) => line.trim()).filter(Boolean);
  return texts.map((text, index) => text + (index === texts.length - 1 ? '' : /[.?!:;]$/.test(text) ? '\n' : ' ')).join('');
}
