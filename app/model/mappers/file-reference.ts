/** A stored file's URL; the empty text without a file, never the bare prefix. */
export function prefixFileReference(reference: string | null | undefined, prefix: string): string {
  return reference ? prefix + reference : '';
}

/** The id of a stored file from its URL; an id stays as it is. */
export function fileReference(url: string): string {
  return url.slice(url.lastIndexOf('/') + 1);
}
