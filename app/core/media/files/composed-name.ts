/** Macs write an "ä" in file names as two characters, which nobody would find by typing one. */
export function withComposedName(file: File): File {
  const name = file.name.normalize('NFC');
  return name === file.name ? file : new File([file], name, { type: file.type, lastModified: file.lastModified });
}
