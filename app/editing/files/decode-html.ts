/** Old programs write German letters in an encoding of their own. */
export function decodeHtml(bytes: ArrayBuffer): string {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    // It is stored as UTF-8, whatever it says of itself.
    return new TextDecoder('windows-1252').decode(bytes).replace(/(<meta[^>]+charset\s*=\s*["']?)[\w-]+/i, '$1utf-8');
  }
}
