/** "max_mustermann.jpg" shows Max Mustermann. */
export function nameFromFile(fileName: string): string {
  const name = fileName.slice(0, fileName.lastIndexOf('.')) || fileName;
  return name
    .replace(/[-_]/g, ' ')
    .split(' ')
    .map((word) => word.charAt(0).toUpperCase() + word.slice(1))
    .join(' ');
}
