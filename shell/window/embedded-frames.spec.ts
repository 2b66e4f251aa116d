/*
 * Checks which navigations EmbeddedFrames stops, with a fake pipe that gives a fixed answer for
 * each method. Before each test the site gets its restriction and uses up its first load, so that
 * the next one counts as a visitor's. The order of calls within a test matters, since a question
 * about a navigation can change what is allowed next.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import type { DevToolsPipe } from './devtools-pipe';
import { EmbeddedFrames } from './embedded-frames';

const home = 'https://site.example/';
const elsewhere = 'https://elsewhere.example/';

let frames: EmbeddedFrames;
let requests = 0;

/** Our page "top" holds the frame "site", whose visitors must stay at home; the site holds a frame of its own. */
beforeEach(async () => {
  const answers: Record<string, unknown> = {
    'Runtime.evaluate': { result: { objectId: 'element' } },
    'DOM.describeNode': { node: { frameId: 'site' } },
    'Runtime.callFunctionOn': { result: { value: home } },
  };
  const send = vi.fn(async (method: string) => answers[method]);
  frames = new EmbeddedFrames({ send } as unknown as DevToolsPipe, 'session', 'top');
  frames.add('site', 'top');
  frames.add('map', 'site');
  await frames.restrict(1, 'name', (target) => target !== home);
  await stops('site', home);
});

function stops(frameId: string, url: string, redirectedRequestId?: string): Promise<boolean> {
  // Where a test passes the count itself, it is read before it goes up here, and so names the
  // request asked about last.
  return frames.mustStop({ requestId: `${++requests}`, frameId, url, redirectedRequestId });
}

it('stops visitors of the site and of the frames it brings along, but not those frames themselves', async () => {
  expect(await stops('site', elsewhere)).toBe(true);
  expect(await stops('map', elsewhere)).toBe(false);
  // The first load was free; from the second on the restriction of the site holds, found through
  // the parent.
  expect(await stops('map', elsewhere)).toBe(true);
  expect(frames.hasLeft('map', elsewhere)).toBe(true);
  frames.add('other', 'top');
  expect(await stops('other', home)).toBe(false);
  expect(await stops('other', elsewhere)).toBe(false);
});

it('lets our page’s own address send the frame on, and no other', async () => {
  expect(await stops('site', home)).toBe(false);
  expect(await stops('site', elsewhere, `${requests}`)).toBe(false);
  expect(await stops('site', elsewhere, `${requests}`)).toBe(false);
  // Each redirection was free through the request before it; with the last one ended, nothing
  // frees the next.
  frames.end(`${requests}`);
  expect(await stops('site', elsewhere, `${requests}`)).toBe(true);
});

it('lets the site lead people on to its real start, but not by a link, nor later', async () => {
  vi.useFakeTimers();
  frames.setOut('site', 'anchorClick');
  expect(await stops('site', elsewhere)).toBe(true);
  frames.setOut('site', 'scriptInitiated');
  expect(await stops('site', elsewhere)).toBe(false);
  frames.arrive('site');
  frames.setOut('site', 'metaTagRefresh');
  expect(await stops('site', elsewhere)).toBe(false);
  frames.arrive('site');
  vi.advanceTimersByTime(5000);
  // The earlier arrival stays, by now 5000 ms old and past the limit of 1000, so the refresh no
  // longer excuses the move.
  frames.arrive('site'); // somebody has gone to another allowed page
  expect(await stops('site', elsewhere)).toBe(true);
  vi.useRealTimers();
});

it('lets a site redirect several times while its restriction comes', async () => {
  frames.remove('site');
  frames.add('site', 'top');
  expect(await stops('site', home)).toBe(false);
  expect(await stops('site', elsewhere, `${requests}`)).toBe(false);
  await frames.restrict(1, 'name', (target) => target !== home);
  // The restriction now forbids this address, but redirections of a free request stay free.
  expect(await stops('site', elsewhere, `${requests}`)).toBe(false);
});

it('forgets frames with the page that held them', async () => {
  expect(frames.isNested('site')).toBe(false);
  expect(frames.isNested('map')).toBe(true);
  // The site's restriction goes, too: under the same id even its second load may lead elsewhere.
  frames.removeInside('top');
  frames.add('site', 'top');
  expect(await stops('site', home)).toBe(false);
  expect(await stops('site', elsewhere)).toBe(false);
});
