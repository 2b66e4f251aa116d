/**
 * Base URL of a service, as clients join it to their paths. For a service that the configuration doesn't name it is an
 * address that fails at once, without a request to anybody.
 */
export function serviceUrl(configured: string | undefined): string {
  return configured || 'about:blank#';
}
