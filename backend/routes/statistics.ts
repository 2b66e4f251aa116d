import type { FastifyInstance } from 'fastify';
import { Clicks } from '../clicks';
import { type Numbered, numbered } from '../schema';
import type { Services } from '../server';

export function statisticRoutes(core: FastifyInstance, { store }: Services): void {
  const clicks = new Clicks(store);
  core.post<Numbered>('/statistics/clicks/:id', { schema: numbered }, async ({ params }) => clicks.add(params.id));
}
