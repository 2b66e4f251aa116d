/** Larger files (bytes) would fill the memory several times over as text. */
const MOST_FOR_TEXT = 50_000;

/** What newer browsers can do. */
type Bytes = Uint8Array & { toBase64?: () => string };

/**
 * An address under which elements find a file that was loaded for them; to be handed back with `URL.revokeObjectURL`. Small
 * files lie in the address itself: to read one from where the browser keeps objects takes as long as to load it.
 */
export function localAddress(file: ArrayBuffer, mediaType: string): string {
  const bytes: Bytes = new Uint8Array(file);
  const text = bytes.length <= MOST_FOR_TEXT && bytes.toBase64?.();
  return text ? `data:${mediaType};base64,${text}` : URL.createObjectURL(new Blob([file], { type: mediaType }));
}
