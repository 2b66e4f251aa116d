/** What could not be had of the home board: the board itself, or already its id. */
export type FailedRequest = 'grid' | 'id';

/** @param status of the answer; 0 without one */
export function failureHeadline(failedRequest: FailedRequest, status: number): string {
  const isGrid = failedRequest === 'grid';
  if (status === 404) return `Die ${isGrid ? 'Startebene' : 'Id der Startebene'} konnte nicht gefunden werden.`;
  if (status === 503 || status === 504) return 'Die Verbindung zum Dadez Server wurde unterbrochen.';
  const where = isGrid ? 'Beim Laden' : 'Beim Ermitteln';
  const kind = status >= 500 ? 'server-seitiger' : status >= 400 ? 'client-seitiger' : 'unerwarteter';
  return `${where} der Startebene ist ein ${kind} Fehler aufgetreten.`;
}
