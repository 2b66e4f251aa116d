/*
 * Checks the page server over real HTTP on localhost, together with the terminal's configuration
 * that it hands out. Each test gets a fresh temporary folder with a tiny application in `app` and
 * the configuration beside it, outside of what may be served. `start` brings up servers on that
 * folder and remembers them, `get` asks them for a page, and the clean-up closes them before it
 * removes their files.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { request } from 'node:http';
import { type AddressInfo, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { AlreadyRunning, PageServer } from './page-server';
import { TerminalConfig } from './terminal-config';

let folder: string;
let config: TerminalConfig;
const servers: PageServer[] = [];

/**
 * Port 0 has the system choose a free one, so tests don't collide. A server that fails to start is
 * not remembered, as there is nothing to close.
 */
async function start(port = 0): Promise<PageServer> {
  const server = await PageServer.start({ port, applicationFolder: path.join(folder, 'app'), config });
  servers.push(server);
  return server;
}

beforeEach(() => {
  folder = mkdtempSync(path.join(tmpdir(), 'dadez-pages-'));
  mkdirSync(path.join(folder, 'app/assets'), { recursive: true });
  writeFileSync(path.join(folder, 'app/index.html'), 'start page');
  writeFileSync(path.join(folder, 'app/assets/appsettings.json'), '{"coreUrl":"built in"}');
  writeFileSync(path.join(folder, 'terminal.json'), '{"coreUrl":"http://a/core/","localProxyUrl":"http://a/proxy/"}');
  config = new TerminalConfig(path.join(folder, 'terminal.json'));
});
afterEach(async () => {
  // `splice(0)` empties the shared list while handing over its servers, so the next test doesn't
  // close them again.
  await Promise.all(servers.splice(0).map((server) => server.close()));
  rmSync(folder, { recursive: true });
});

/** Sends the path as it is; `fetch` would tidy it up. */
function get(server: PageServer, place: string, host = 'localhost'): Promise<string> {
  return new Promise((resolve, reject) => {
    const { port } = new URL(server.origin);
    request({ host: 'localhost', port, path: place, headers: { host } }, (answer) => {
      let body = '';
      // Gives the body for status 200 and otherwise the status as text, such as "404", so one
      // comparison serves both.
      answer.on('data', (text) => (body += text)).on('end', () => resolve(answer.statusCode === 200 ? body : `${answer.statusCode}`));
    })
      .on('error', reject)
      .end();
  });
}

it('serves the application with the configuration of the terminal', async () => {
  const server = await start();
  expect(await get(server, '/')).toBe('start page');
  // No file has this path, and it has no extension, so it counts as a route of the application.
  expect(await get(server, '/menu/12?from=/a//b')).toBe('start page');
  // The built-in settings have no `localProxyUrl`: finding it proves that the double slash was
  // tidied up and the terminal's settings answered instead of the file.
  expect(await get(server, '//assets/appsettings.json')).toContain('localProxyUrl');
  expect(await get(server, '/assets/absent.png')).toBe('404');
  // The configuration lies one level above `app`. Its core address in an answer would mean that a
  // path had climbed out, plain here and encoded below.
  expect(await get(server, '/../terminal.json')).not.toContain('http://a/core/');
  expect(await get(server, '/%2e%2e/terminal.json')).not.toContain('http://a/core/');
  // The connection still goes to localhost; only the Host header names another site.
  expect(await get(server, '/', 'elsewhere.example')).toBe('403');
  expect(await get(server, '/shell/loading.html')).toContain('Dadez laden');
  expect(await get(server, '/shell/fonts/roboto-latin-500-normal.woff2')).toMatch(/^wOF2/);
});

it('tells another shell from another program on its port', async () => {
  const shell = await start();
  await expect(start(Number(new URL(shell.origin).port))).rejects.toThrow(AlreadyRunning);

  // Drops each connection, so the question whether a shell is there fails, and the server moves to
  // a free port. There it still shows its loading page, but `ensureUsable` complains, naming the
  // port that was wanted.
  const stranger = createServer((socket) => socket.destroy()).listen(0, 'localhost');
  // `address()` gives null until the stranger listens.
  await vi.waitUntil(() => stranger.listening);
  const { port } = stranger.address() as AddressInfo;
  const server = await start(port);
  expect(() => server.ensureUsable()).toThrow(`belegt den Anschluss ${port}`);
  expect(await get(server, '/shell/loading.html')).toContain('Dadez laden');
  stranger.close();
});

it('says what is missing, until it is there', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const server = await start();
  // Removed after the start: `ensureUsable` looks at the disk when it is called.
  rmSync(path.join(folder, 'app/index.html'));
  expect(() => server.ensureUsable()).toThrow('Die Dateien der Anwendung fehlen.');

  const file = path.join(folder, 'terminal.json');
  // The same `config` is asked each time, so it has to read the file anew. `null` is valid JSON
  // and therefore gets the complaint about an address, not the one about damage.
  for (const [content, complaint] of [
    ['{', 'fehlt oder ist beschädigt'],
    ['null', 'fehlt die Adresse „coreUrl“'],
    ['{"coreUrl":"http://a/"}', 'fehlt die Adresse „localProxyUrl“'],
  ] as const) {
    writeFileSync(file, content);
    expect(() => config.localProxyUrl).toThrow(complaint);
  }
  writeFileSync(file, '{"coreUrl":"http://a/","localProxyUrl":"http://b"}');
  expect(config.localProxyUrl).toBe('http://b/');
  // What was last read well outlives its file, with the slash that was added to it.
  rmSync(file);
  expect(config.localProxyUrl).toBe('http://b/');
});
