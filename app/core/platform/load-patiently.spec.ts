/*
 * Runs the loader against a failing import, a scripted server check and a fake clock.
 */
import { loadPatiently } from './load-patiently';

const missing = () => Promise.reject(new TypeError('Failed to fetch dynamically imported module: http://x/part.js'));

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.unstubAllGlobals());

// The list holds the server's answers, the number the first try that succeeds. The first failure
// asks no server, so in the second row tries 2, 3 and 4 use up the three answers and try 5 loads
// the part.
it.each([
  ['the network comes back just after a try', [true], 3, 'the part'],
  ['the network stays away for a while', [false, false, true], 5, 'the part'],
  ['the server no longer has the part', [true], Infinity, 'refused'],
])('when %s', async (_case, answers, successfulTry, outcome) => {
  vi.stubGlobal('fetch', () => (answers.shift() ? Promise.resolve({ ok: true }) : Promise.reject(new TypeError())));
  let tries = 0;
  const loaded = loadPatiently(() => (++tries >= successfulTry ? Promise.resolve('the part') : missing())).catch(() => 'refused');
  await vi.advanceTimersByTimeAsync(60_000);
  expect(await loaded).toBe(outcome);
});
