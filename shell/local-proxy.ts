/** A proxy that has accepted a request and never answers counts as absent. */
const patience = 15_000;

/** One request to the terminal's local proxy. */
export function askProxy(address: string, method: 'GET' | 'PUT' = 'GET'): Promise<Response> {
  return fetch(address, { method, signal: AbortSignal.timeout(patience) });
}

/** Why a request failed, in one line: "fetch failed" alone tells nobody anything. */
export function reasonOf(error: unknown): string {
  return String((error instanceof Error && error.cause) || error);
}
