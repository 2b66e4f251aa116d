/** Where the picture of a record lies: new ones have an address of their own, stored ones are named by their id. */
export function pictureAddress(file: string, folder: string): string {
  return /^(blob:|https?:)/.test(file) ? file : `${folder}/${file}`;
}
