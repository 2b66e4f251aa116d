import type { FastifyInstance } from 'fastify';
import type { Sent } from '../learning/learning-actions';
import type { Services } from '../server';
import type { Store } from '../store/store';

interface Heard {
  id: number;
  text: string;
}

const heard = (store: Store) => store.records<Heard>('heard');

/** What speech recognition answers next; each text once, then silence. */
export function nextHeard(store: Store): string {
  const [next] = heard(store).all();
  if (next) heard(store).remove(next.id);
  return next?.text ?? '';
}

/** Stands for what can't be had on this machine: a microphone and its model, and others who get mail. */
export function localRoutes(server: FastifyInstance, { store }: Services): void {
  server.post<{ Body: { text: string } }>('/local/heard', async ({ body }) => {
    heard(store).put({ id: heard(store).nextId(), text: String(body?.text ?? '') });
  });
  server.get('/local/sent', async () => store.records<Sent>('sent').all());
}
