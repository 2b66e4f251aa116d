/*
 * Puts the identity server under its realm and adds the pages on which people log in or complete
 * an action. A hook passes realm requests on to the identity service, except for the login, font
 * and portrait pages, which routes here answer. The login page is shown by GET and sent by POST,
 * which finishes the same interaction and redirects. Login cards take a separate way and get a
 * refresh token straight away.
 */
import { readFileSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import type { FastifyInstance } from 'fastify';
import { filePath, type StoredFile } from '../media/files';
import { type CardCredentials, cardOwner } from '../people/login-cards';
import { loginPage, passwordPage, profilePage } from '../people/login-page';
import type { Person } from '../people/people';
import { found, Refusal } from '../store/refusal';
import { fields } from '../store/schema';
import { sendFile } from './files';
import { systemVariable } from './system-variables';
import type { Services } from '../server';

/**
 * ES modules have no `require` of their own; this one finds the font files inside their package.
 */
const require = createRequire(import.meta.url);

/** Who was chosen, or what somebody wrote about themselves. */
type LoginForm = Partial<Record<'person' | 'firstName' | 'lastName' | 'eMail', string>>;

/** The identity server, with a login page that offers all people. */
export function loginRoutes(server: FastifyInstance, services: Services): void {
  const { store } = services;
  const people = store.records<Person>('people');
  const files = store.records<StoredFile>('files');
  const realm = '/realms/dadez';

  // Before any route: the identity server reads its requests itself.
  const ownPages = [`${realm}/login/`, `${realm}/fonts/`, `${realm}/portraits/`];
  server.addHook('onRequest', async (request, reply) => {
    // Requests outside the realm and those for the own pages go on to the normal routes.
    if (!request.url.startsWith(`${realm}/`) || ownPages.some((page) => request.url.startsWith(page))) return;
    // Tells Fastify not to answer this request itself, since the identity service writes to the
    // raw response.
    reply.hijack();
    services.identity.handle(request.raw, reply.raw);
  });

  /** Written into the page: nobody is logged in yet who could ask for a picture. */
  const written = (fileId: unknown) => {
    // Without a chosen logo, or if its file is no longer recorded, the result is `undefined`.
    const picture = fileId ? files.get(String(fileId)) : undefined;
    return picture && `data:${picture.mediaType};base64,${readFileSync(filePath(store, picture.id), 'base64')}`;
  };

  /** In a large house they would be too much for one page. */
  const portraitOf = ({ picturePath }: Person) => (picturePath && files.get(picturePath) ? `${realm}/portraits/${picturePath}` : undefined);

  server.get(`${realm}/login/:interaction`, async (request, reply) => {
    const asked = await services.identity.requestedAction(request.raw, reply.raw);
    // Without a requested action this is an ordinary login. A profile update shows the person's
    // details, and whatever else is asked leads to the password page.
    const page = !asked
      ? loginPage(people.all(), portraitOf, written(systemVariable(store, 'custom-logo')))
      : asked.action === 'UPDATE_PROFILE'
        ? profilePage(asked.person)
        : passwordPage();
    return reply.type('text/html; charset=utf-8').header('cache-control', 'no-store').send(page);
  });

  server.post<{ Body: LoginForm | undefined }>(`${realm}/login/:interaction`, async (request, reply) => {
    const { identity } = services;
    // The body may be missing altogether, for instance when a form has no fields to send.
    const { person = '', firstName, lastName, eMail } = request.body ?? {};
    const asked = await identity.requestedAction(request.raw, reply.raw);
    // The person is changed only if both names are filled in. An empty mail address is stored as
    // null.
    if (asked?.action === 'UPDATE_PROFILE' && firstName && lastName)
      people.change(asked.person.id, { firstName, lastName, eMail: eMail || null });
    // The result has to fit what was asked: a pending action is reported by its name, while a
    // plain login names the account, which must exist.
    const result = asked ? { action: asked.action } : { login: { accountId: found(people.get(person)).id } };
    // 303 makes the browser fetch the next address with GET instead of sending the form again.
    return reply.redirect(await identity.finish(request.raw, reply.raw, result), 303);
  });

  // Also without a login, but only those that the login page shows.
  server.get<{ Params: { id: string } }>(`${realm}/portraits/:id`, async ({ params }, reply) => {
    // One enabled person with this picture is enough. A picture of disabled people only is
    // answered like one that doesn't exist.
    const isShown = people.where('picturePath', params.id).some(({ enabled }) => enabled);
    return sendFile(store, reply, found(isShown ? files.get(params.id) : undefined));
  });

  // The pattern matches only 400 and 500, so the weight in the package path below is one of these
  // two.
  server.get<{ Params: { weight: string } }>(`${realm}/fonts/roboto-latin-:weight(400|500)-normal.woff2`, async (request, reply) => {
    const file = require.resolve(`@fontsource/roboto/files/roboto-latin-${request.params.weight}-normal.woff2`);
    return reply
      .type('font/woff2')
      .header('cache-control', 'max-age=86400')
      .send(await readFile(file));
  });
}

/** A login card is worth a lasting token. */
export function cardLoginRoutes(core: FastifyInstance, services: Services): void {
  const credentials = fields({ userGuid: 'string', username: 'string', iv: 'string', key: 'string' });
  core.post<{ Body: CardCredentials }>('/login', { schema: { body: credentials } }, async ({ body }) => {
    const person = cardOwner(services.store, body);
    if (!person) throw new Refusal(401, 'Diese Karte gilt nicht mehr.');
    // The token belongs to the card's owner, so the client can get access later without showing
    // the card again.
    return { refreshToken: await services.identity.refreshTokenFor(person.id) };
  });
}
