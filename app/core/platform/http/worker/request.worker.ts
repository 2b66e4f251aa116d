/*
 * Fetches addresses for the page and posts back progress and the final answer under the request's
 * id. Several requests may run side by side; `underWay` keeps the means to abort each until it
 * ends.
 */
import type { WorkerAnswer, WorkerRequest } from './worker-messages';

const underWay = new Map<number, AbortController>();

addEventListener('message', ({ data }: MessageEvent<WorkerRequest>) => {
  if (data.url) void answer(data, data.url);
  else underWay.get(data.id)?.abort();
});

async function answer({ id, headers }: WorkerRequest, url: string): Promise<void> {
  const abort = new AbortController();
  underWay.set(id, abort);
  const tell = (news: Omit<WorkerAnswer, 'id'>) => postMessage({ id, ...news });
  try {
    const response = await fetch(url, { headers, signal: abort.signal });
    const { status, statusText } = response;
    const text = new TextDecoder();
    let body = '';
    const reader = response.body?.getReader();
    for (let part = await reader?.read(); part && !part.done; part = await reader?.read()) {
      // A character may be split between two parts: `stream` keeps its first bytes for the next
      // call, and the last `decode()` flushes the rest.
      body += text.decode(part.value, { stream: true });
      tell({ loaded: body.length });
    }
    tell({ status, statusText, headers: [...response.headers], body: body + text.decode() });
  } catch (error) {
    // After an abort nobody waits for an answer; other failures are told as status 0.
    if (!abort.signal.aborted) tell({ status: 0, statusText: String(error) });
  } finally {
    underWay.delete(id);
  }
}
