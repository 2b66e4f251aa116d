/** Asks for an address; without one, nobody waits for the answer any more. */
export interface WorkerRequest {
  id: number;
  url?: string;
  headers?: Record<string, string>;
}

export interface WorkerAnswer {
  id: number;
  /** More of the answer has come. */
  loaded?: number;
  /** The answer is complete; 0: there is none to be had. */
  status?: number;
  statusText?: string;
  headers?: [string, string][];
  body?: string;
}
