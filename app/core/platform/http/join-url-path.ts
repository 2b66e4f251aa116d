/** Appends path segments to an absolute address; its query and fragment stay. */
export function joinUrlPath(base: string, ...segments: string[]): string {
  const url = new URL(base);
  url.pathname = [url.pathname, ...segments].join('/').replace(/\/+/g, '/');
  return url.href;
}
