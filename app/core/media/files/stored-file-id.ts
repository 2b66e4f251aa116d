/**
 * The id of a file that has just been stored, from the address that the service answers. Videos are answered with the
 * address of their conversion's status.
 */
export function storedFileId(location: string): string {
  return location.replace(/\/status$/, '').replace(/^.*\//, '');
}
