/** Lets the browser save the bytes as a download. */
export function saveFile(document: Document, bytes: Blob, name: string): void {
  const address = URL.createObjectURL(bytes);
  const link = document.createElement('a');
  link.href = address;
  link.download = name;
  link.hidden = true;
  document.body.append(link);
  link.click();
  URL.revokeObjectURL(address);
  link.remove();
}
