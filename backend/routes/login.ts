import { readFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import type { FastifyInstance } from 'fastify';
import { loginPage } from '../login-page';
import type { Person } from '../people';
import { found } from '../refusal';
import type { Services } from '../server';

const require = createRequire(import.meta.url);

/** The identity server, with a login page that offers all people. */
export function loginRoutes(server: FastifyInstance, services: Services): void {
  const { store } = services;
  const people = store.records<Person>('people');
  const realm = '/realms/dadez';

  // Before any route: the identity server reads its requests itself.
  const ownPages = [`${realm}/login/`, `${realm}/fonts/`];
  server.addHook('onRequest', async (request, reply) => {
    if (!request.url.startsWith(`${realm}/`) || ownPages.some((page) => request.url.startsWith(page))) return;
    reply.hijack();
    services.identity.handle(request.raw, reply.raw);
  });

  server.get(`${realm}/login/:interaction`, (_request, reply) =>
    reply.type('text/html; charset=utf-8').header('cache-control', 'no-store').send(loginPage(people.all(), () => undefined)),
  );

  server.post<{ Body: { person: string } }>(`${realm}/login/:interaction`, async (request, reply) => {
    const person = found(people.get(request.body.person));
    return reply.redirect(await services.identity.logIn(request.raw, reply.raw, person.id), 303);
  });

  server.get<{ Params: { weight: string } }>(`${realm}/fonts/roboto-latin-:weight(400|500)-normal.woff2`, async (request, reply) => {
    const file = require.resolve(`@fontsource/roboto/files/roboto-latin-${request.params.weight}-normal.woff2`);
    return reply.type('font/woff2').header('cache-control', 'max-age=86400').send(await readFile(file));
  });
}
