import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { setupIpcHandlers } from './bridge';
import type { RemoteCommands } from './remote-commands';
import { StartUp } from './start-up';
import { SetupFault } from './terminal-config';
import { FakeWindow } from './testing/fake-window';

const ready = { hasIdentification: true, hasToken: true };

let window: FakeWindow;
let start: StartUp;
/** What the proxy answers: a text is no JSON, undefined means that nobody answers. */
let status: object | string | undefined;
let checks: number;
const commands = { pollForCommands: vi.fn<RemoteCommands['pollForCommands']>(), stopPolling: vi.fn<() => void>() };
const ensureUsable = vi.fn();

beforeEach(() => {
  vi.useFakeTimers();
  for (const level of ['log', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => undefined);
  window = new FakeWindow();
  checks = 0;
  for (const mock of [commands.pollForCommands, commands.stopPolling, ensureUsable]) mock.mockReset();
  vi.stubGlobal('fetch', async (address: string) => {
    expect(address).toBe('http://terminal/proxy/status');
    checks++;
    if (status === undefined) throw new TypeError('fetch failed');
    return new Response(typeof status === 'string' ? status : JSON.stringify(status));
  });
  const pages = { loadingPage: 'loading', startPage: 'boards', ensureUsable };
  start = new StartUp(window, pages, { localProxyUrl: 'http://terminal/proxy/' }, commands);
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const seconds = (count: number) => vi.advanceTimersByTimeAsync(count * 1000);

it('shows the boards after the second check, however early the proxy is ready', async () => {
  status = ready;
  void start.startUp();
  await seconds(1.9);
  expect(window.events).toEqual(['loading']);
  await seconds(0.1);
  expect(window.events).toEqual(['loading', 'boards']);
  expect(checks).toBe(2);
});

it('takes a proxy that comes up late', async () => {
  status = undefined;
  void start.startUp();
  await seconds(6);
  status = ready;
  await seconds(2.9);
  expect(window.events).toEqual(['loading']);
  await seconds(0.1);
  expect(window.events).toEqual(['loading', 'boards']);
});

it.each([
  ['is absent', undefined, 'Proxy ist nicht gestartet!'],
  ['answers no JSON', '<html>', 'Proxy ist nicht gestartet!'],
  ['says why', { hasIdentification: false, hasToken: false, error: 'Nicht angemeldet' }, 'Nicht angemeldet'],
  ['gives no reason', { hasIdentification: false, hasToken: true }, undefined],
])('reports after 14 seconds a proxy that %s', async (_name, answer, reason) => {
  status = answer;
  void start.startUp();
  await seconds(13.9);
  expect(window.events).toEqual(['loading']);
  await seconds(0.1);
  expect(window.events).toEqual(['loading', ['services-check-failed', reason]]);
  expect(commands.pollForCommands).not.toHaveBeenCalled();
  await seconds(60);
  expect(checks).toBe(5);
});

it('reports what is wrong with the terminal itself', async () => {
  status = ready;
  ensureUsable.mockImplementation(() => {
    throw new SetupFault('Die Anwendung fehlt.');
  });
  void start.startUp();
  await seconds(14);
  expect(window.events.at(-1)).toEqual(['services-check-failed', 'Die Anwendung fehlt.']);
});

it('lets remote commands begin as soon as the terminal is registered', async () => {
  status = { hasIdentification: true, hasToken: false };
  void start.startUp();
  await seconds(0);
  expect(commands.pollForCommands).toHaveBeenCalledWith(window);
});

it('falls back to the loading page when the proxy fails, and starts one run only', async () => {
  status = ready;
  void start.startUp();
  await seconds(2);
  await seconds(10);
  expect(checks).toBe(3);

  // Nobody answers for 12 seconds: two checks are under way when the first one fails.
  vi.stubGlobal('fetch', async () => {
    await new Promise((resolve) => setTimeout(resolve, 12_000));
    throw new TypeError('fetch failed');
  });
  await seconds(22);
  expect(window.events).toEqual(['loading', 'boards', 'loading']);

  vi.stubGlobal('fetch', async () => new Response(JSON.stringify(ready)));
  await seconds(30);
  expect(window.events).toEqual(['loading', 'boards', 'loading', 'boards']);
});

it('runs again when the page asks, but not beside a run', async () => {
  status = undefined;
  await Promise.all([start.startUp(), start.startUp(), seconds(14)]);
  expect(checks).toBe(5);

  window.request('retry-check');
  expect(window.events).toHaveLength(2); // nobody listens yet
  setupIpcHandlers(() => start.startUp(), window, commands);
  status = ready;
  window.request('retry-check');
  window.request('retry-check');
  await seconds(2);
  expect(window.events.slice(2)).toEqual(['loading', 'boards']);
});

it('ends with the window when the page asks', async () => {
  setupIpcHandlers(() => start.startUp(), window, commands);
  window.request('quit-app');
  await window.closed;
  expect(console.log).toHaveBeenCalledWith('quit');
  expect(commands.stopPolling).toHaveBeenCalled();
});
