import { fileURLToPath } from 'node:url';
import staticFiles from '@fastify/static';
import type { FastifyInstance } from 'fastify';
import type { Services } from '../server';

const folder = fileURLToPath(new URL('../sites', import.meta.url));

/** Pages of others that boards embed, for machines without internet. To the application they are another site. */
export function siteAddress({ address }: Pick<Services, 'address'>): string {
  return address.replace('localhost', '127.0.0.1');
}

/** Web pages, a catalogue of games, and the player of the video platform. */
export async function pretendedSites(server: FastifyInstance): Promise<void> {
  await server.register(staticFiles, {
    root: folder,
    prefix: '/sites/',
    decorateReply: false,
    redirect: true,
    // The application reads the list of games.
    setHeaders: (reply) => reply.setHeader('access-control-allow-origin', '*'),
  });
  server.get<{ Querystring: Record<string, string> }>('/embed/:clip', ({ query }, reply) =>
    reply.redirect(`/sites/clip.html?${new URLSearchParams(query)}`),
  );
}

/** The address of today's news. */
export function newsRoutes(core: FastifyInstance, services: Services): void {
  for (const variant of ['simple-speech', 'sign-language']) {
    core.get(`/tagesschau/${variant}`, (_request, reply) =>
      reply.type('text/plain; charset=utf-8').send(`${siteAddress(services)}/sites/sunrise.mp4`),
    );
  }
}
