/*
 * Tests the back end from outside: a real server on a temporary data folder is asked over HTTP for
 * logins, rights, boards and bad input. The tests share this server and its store, so what one of
 * them changes is there for the next. The first one also replaces the server by a restarted one,
 * which is why helpers read `backend` when they are called and not before.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { issueCard } from './people/login-cards';
import type { Person } from './people/people';
import { type Backend, startBackend } from './server';
import { logIn, redeem, TestPerson } from './testing/person';

const dataFolder = mkdtempSync(join(tmpdir(), 'dadez-'));
/**
 * Nothing has to listen here: the address serves as an `Origin` header and as the beginning of
 * card links.
 */
const otherOrigin = 'http://localhost:5';
/**
 * Without a port the server takes any free one, so that test runs don't get in each other's way.
 */
const settings = { dataFolder, otherOrigins: [otherOrigin] };
let backend: Backend;

beforeAll(async () => {
  backend = await startBackend(settings);
});
afterAll(async () => {
  // The store closes together with the server, and has to before its folder is removed.
  await backend.close();
  rmSync(dataFolder, { recursive: true });
});

/**
 * Sends no token of its own accord; for requests without a login, or with headers that a test sets
 * itself.
 */
const ask = (path: string, init?: RequestInit) => fetch(`${backend.address}/${path}`, init);

describe('login', () => {
  it('tells the application who somebody is, and goes on after a restart', async () => {
    const person = await logIn(backend, 'Anna Berg');
    // The middle part of the token holds its claims; they are read here without checking the
    // signature.
    const payload = JSON.parse(Buffer.from(person.tokens.access_token.split('.')[1] ?? '', 'base64url').toString());
    expect(payload).toMatchObject({ name: 'Anna Berg', roles: ['Administrator', 'Koordinator', 'Bearbeiter'], groups: [] });
    await person.ask('PATCH', 'core/user/me/settings', { settings: { Volume: 40 } });

    // Read before closing, since a closed server has no address. The same port keeps the address
    // that the identity server is built with.
    const port = Number(new URL(backend.address).port);
    await backend.close();
    backend = await startBackend({ ...settings, port });

    // This token was issued before the restart, so logins must outlive the process.
    const tokens = await redeem(backend, { grant_type: 'refresh_token', refresh_token: person.tokens.refresh_token });
    const answer = await new TestPerson(backend, tokens).ask('GET', 'core/user/me/settings');
    // 40 comes from the data folder; the audio option was never sent and comes from the defaults.
    expect(answer.body).toMatchObject({ settings: { Volume: 40, StandardAudioOption: 'SelectFile' } });
  });

  it('accepts a card until it is revoked', async () => {
    const teacher = await logIn(backend, 'Miriam Sommer');
    const tom = backend.store
      .records<Person>('people')
      .all()
      .find(({ firstName }) => firstName === 'Tom') as Person;
    const link = issueCard(backend, tom);
    expect(link).toContain(otherOrigin); // where people open the application
    // The card's secrets stand behind the `#`, in four parts with dots between them.
    const [userGuid, username, iv, key] = new URL(link).hash.slice(1).split('.');
    // A function, because the very same card is shown twice: before it is revoked and after.
    const showCard = () => teacher.ask('POST', 'core/login', { userGuid, username, iv, key });

    // A card yields only a refresh token here, which has to be redeemed before Tom can ask for
    // anything.
    const { refreshToken } = (await showCard()).body as { refreshToken: string };
    const tokens = await redeem(backend, { grant_type: 'refresh_token', refresh_token: refreshToken, scope: 'profile email' });
    expect((await new TestPerson(backend, tokens).ask('GET', 'core/grids/root')).body).toBe(1);

    expect((await teacher.ask('DELETE', `core/admin/users/${tom.id}/qr-login`)).status).toBe(200);
    expect((await showCard()).status).toBe(401);
  });
});

describe('rights', () => {
  it('refuses by role', async () => {
    const [viewer, editor, teacher] = await Promise.all(
      ['Oskar Lindner', 'Lena Vogt', 'Miriam Sommer'].map((name) => logIn(backend, name)),
    );
    const anna = backend.store.records<Person>('people').where('firstName', 'Anna')[0];
    // Who asks, method, path, body and expected status. `%70` is an encoded `p`: another spelling
    // of an address must not change who may use it. The editor's renaming succeeds, so panel 1 is
    // called "Essen" from then on.
    const cases: [TestPerson | undefined, string, string, unknown, number][] = [
      [viewer, 'GET', 'core/grids/1', undefined, 200],
      [viewer, 'PUT', 'core/panels/1/name', { name: 'X' }, 403],
      [viewer, 'PUT', 'core/%70anels/1/name', { name: 'X' }, 403],
      [editor, 'PUT', 'core/panels/1/name', { name: 'Essen' }, 200],
      [editor, 'PUT', 'core/systemvariables/autologout', 60, 403],
      [editor, 'GET', 'admin/devices', undefined, 403],
      [teacher, 'DELETE', `core/admin/users/${anna?.id}/remove`, undefined, 403],
    ];
    // Method and path are compared along with the status so that a failure shows which case it
    // was.
    for (const [person, method, path, body, status] of cases)
      expect([method, path, (await person?.ask(method, path, body))?.status]).toEqual([method, path, status]);
    // Without a token it is 401, "who are you?", unlike the 403 for known people who lack the
    // right.
    expect((await ask('core/grids/1')).status).toBe(401);
  });

  it('lets a terminal read as a viewer, and no foreign page', async () => {
    expect((await ask('terminal/core/grids/1')).status).toBe(200);
    // This origin is admitted elsewhere, but below `/terminal` nobody logs in, so any foreign
    // origin is refused.
    expect((await ask('terminal/core/grids/1', { headers: { origin: otherOrigin } })).status).toBe(403);
    expect((await ask('terminal/core/panels/1', { method: 'DELETE' })).status).toBe(403);
  });

  it('makes somebody who guesses PINs wait', async () => {
    const tryPin = async (pin: string) => {
      const headers = { 'content-type': 'application/json' };
      return (await ask('proxy/admin/pin', { method: 'POST', headers, body: JSON.stringify({ pin }) })).json();
    };
    // The elements are awaited from left to right, so the tries reach the server in this order.
    // 1234 is the default PIN.
    expect([await tryPin('1'), await tryPin('1234'), await tryPin('2'), await tryPin('3'), await tryPin('4')]).toEqual([
      false,
      true,
      false,
      false,
      false,
    ]);
    // After three wrong tries in a row even the right PIN gets false, until the waiting time is
    // over.
    expect(await tryPin('1234')).toBe(false);
    const next = (await (await ask('proxy/admin/pin/next-time')).json()) as string;
    expect(Date.parse(next)).toBeGreaterThan(Date.now());
  });
});

describe('boards', () => {
  it('answers pages as the application reads them, with ids of their own', async () => {
    const editor = await logIn(backend, 'Lena Vogt');
    const { data: panel } = (await editor.ask('POST', 'core/panels', { parentGridId: 1, row: '5', column: 0 })).body as {
      data: { id: number };
    };
    // Files are sent as whole addresses and come back as the bare last part: `abc` here, and `def`
    // for the thumbnail.
    const pictureContent = { file: `${backend.address}/core/files/pictures/abc`, style: { scaleType: 1, size: 100 } };
    const orderingTaskContent = {
      points: 1,
      thumbnailUrl: 'x/def',
      entriesToOrder: [{ orderNumber: 0, isFixedAtStart: false, pictureContent }],
    };
    // The page holds this same cell twice, with a placeholder id, so that distinct ids in the
    // answer can only come from the server.
    const cell = { id: -1, columnStart: 1, columnEnd: 2, rowStart: 1, rowEnd: 2, content: { orderingTaskContent } };
    const page = { order: 1, layoutContent: { columnTemplate: '1fr', rowTemplate: '1fr', cells: [cell, cell] } };
    expect((await editor.ask('PUT', `core/panels/${panel.id}/pagecontent`, [page])).status).toBe(200);

    const [stored] = (await editor.ask('GET', `core/panels/${panel.id}/pagecontents`)).body as {
      layoutContent: { cells: { content: { id: number } }[] };
    }[];
    const [first, second] = stored?.layoutContent.cells ?? [];
    const task = { thumbnailURL: 'def', entriesToOrder: [{ id: expect.any(Number), pictureContent: { file: 'abc' } }] };
    expect(first?.content).toMatchObject({ id: expect.any(Number), textContents: [], orderingTaskContent: task });
    expect(first?.content.id).not.toBe(second?.content.id);
    // A content can also be fetched by itself, and must then look just as it does within its page.
    expect((await editor.ask('GET', `core/contents/${first?.content.id}`)).body).toEqual(first?.content);

    const panelsOf = async (query = '') =>
      ((await editor.ask('GET', `core/grids/1${query}`)).body as { data: { panels: { id: number }[] } }).data.panels.map(({ id }) => id);
    expect(await panelsOf()).not.toContain(panel.id); // it lies outside the board
    expect(await panelsOf('?excludePanelsOutOfBounds=false')).toContain(panel.id);
  });
});

describe('bad input', () => {
  it('is refused with a message', async () => {
    const editor = await logIn(backend, 'Lena Vogt');
    const headers = { authorization: `Bearer ${editor.tokens.access_token}`, 'content-type': 'application/json' };
    // Cut off in the middle, so it fails while being parsed, before any route sees it.
    const malformed = await ask('core/panels', { method: 'POST', headers, body: '{"row":' });
    expect([malformed.status, await malformed.json()]).toEqual([
      400,
      expect.objectContaining({ ApiResponse: { errorMessage: 'Die Anfrage war fehlerhaft.' } }),
    ]);
    // Valid JSON this time, but fields are missing.
    expect((await editor.ask('POST', 'core/panels', { row: 1 })).status).toBe(400);
    const thousandYears = 'calendarId=1&startDate=2000-01-01&endDate=3000-01-01';
    expect((await editor.ask('GET', `core/calendar-events?${thousandYears}`)).status).toBe(400);
    // `%2F` is an encoded slash: the whole rest is one file id, which decodes to a path out of the
    // folder.
    expect((await editor.ask('GET', 'core/files/pictures/..%2F..%2Fdadez.db')).status).toBe(404);
  });

  it('cannot choose where a file is stored, or let a picture run scripts', async () => {
    const editor = await logIn(backend, 'Lena Vogt');
    // The content is the same SVG each time and only the name differs. No content type is set,
    // since `fetch` must add the boundary of the form itself.
    const upload = (name: string, kind: string) => {
      const body = new FormData();
      body.append('file', new File(['<svg xmlns="http://www.w3.org/2000/svg" width="3" height="2"/>'], name));
      return ask(`core/files/${kind}`, { method: 'POST', body, headers: { authorization: `Bearer ${editor.tokens.access_token}` } });
    };
    const id = (await upload('../../evil.svg', 'pictures')).headers.get('location')?.split('/').at(-1);
    // The id is made up of hexadecimal digits, with nothing left of the name that was sent.
    expect(id).toMatch(/^[0-9a-f]{24}$/);
    expect((await editor.ask('GET', `core/files/information/pictures/${id}`)).body).toMatchObject({
      fileExtension: 'svg',
      width: 3,
      height: 2,
    });
    // Asked without the helper because the headers matter: as an attachment, an SVG opened by its
    // address is downloaded and not shown as a page.
    const shown = await ask(`core/files/pictures/${id}`, { headers: { authorization: `Bearer ${editor.tokens.access_token}` } });
    expect([shown.headers.get('content-type'), shown.headers.get('content-disposition')]).toEqual([
      'image/svg+xml',
      expect.stringMatching(/^attachment/),
    ]);
    // An SVG inside all the same, so it is the ending `.html` that gets it refused.
    expect((await upload('page.html', 'pictures')).status).toBe(415);
  });
});
