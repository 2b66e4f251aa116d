/** Old programs write German letters in encodings of their own. It is stored as UTF-8, whatever it says of itself. */
export function decodeHtml(bytes: ArrayBuffer): string {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    const [first] = new Uint8Array(bytes);
    const encoding = first === 0xff ? 'utf-16le' : 'windows-1252';
    return new TextDecoder(encoding).decode(bytes).replace(/(<meta[^>]+charset\s*=\s*["']?)[\w-]+/i, '$1utf-8');
  }
}
