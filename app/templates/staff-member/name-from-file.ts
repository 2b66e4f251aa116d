/** "max_mustermann.jpg" shows Max Mustermann. */
export function nameFromFile(fileName: string): string {
  // The lookbehind wants a character before the dot, so ".jpg" stays whole. Only the last ending
  // goes: "a.b.jpg" gives "A.b". Doubled separators leave an empty word, which keeps both blanks.
  return fileName
    .replace(/(?<=.)\.[^.]*$/, '')
    .replace(/[-_]/g, ' ')
    .split(' ')
    .map((word) => word.charAt(0).toUpperCase() + word.slice(1))
    .join(' ');
}
