/*
 * Checks how commands from the terminal's proxy are polled, carried out and acknowledged, and how
 * a change of the VPN shows in the page's border. Proxy, child process and clock are replaced:
 * `fetch` answers GET with `listed` and notes the address of other requests in `acknowledged`,
 * `spawn` hands out `vpnCommand`, and time moves only when a test advances it. A test sets these
 * variables, starts polling, lets rounds pass and compares the console's `lines`, the
 * acknowledgements and the window's events.
 */
import { EventEmitter } from 'node:events';
import { spawn } from 'node:child_process';
import { PassThrough } from 'node:stream';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { acceptBorderQuestions, changeVpnState } from './maintenance-vpn';
import { RemoteCommands } from './remote-commands';
import { FakeWindow } from './testing/fake-window';

// Vitest lifts this above the imports, so the VPN module gets the fake `spawn`, too.
vi.mock('node:child_process', () => ({ spawn: vi.fn() }));

let window: FakeWindow;
let commands: RemoteCommands;
/**
 * A string is sent as it is, anything else as JSON. It isn't reset between tests, so a test that
 * relies on it sets it before time moves.
 */
let listed: unknown;
let acknowledgement: { status: number };
let acknowledged: string[];
let lines: string[];
/**
 * The command spawned last. Nothing runs behind it: a test plays its output and its end by
 * emitting events.
 */
let vpnCommand: EventEmitter & { stderr: PassThrough; spawnargs: string[] };

beforeEach(() => {
  vi.useFakeTimers();
  lines = [];
  for (const level of ['log', 'error'] as const) {
    // Both levels go to one list, which keeps the order between messages and errors.
    vi.spyOn(console, level).mockImplementation((line: string) => void lines.push(line));
  }
  // Lets the VPN commands past their check of the platform, wherever the tests run.
  vi.spyOn(process, 'platform', 'get').mockReturnValue('linux');
  // The reset also forgets earlier calls, so `mock.calls[0]` belongs to the current test.
  vi.mocked(spawn)
    .mockReset()
    .mockImplementation((command) => {
      vpnCommand = Object.assign(new EventEmitter(), { stderr: new PassThrough(), spawnargs: [command] });
      return vpnCommand as never;
    });
  window = new FakeWindow();
  acknowledged = [];
  acknowledgement = { status: 204 };
  vi.stubGlobal('fetch', async (address: string, { method }: { method: string }) => {
    if (method === 'GET') return new Response(typeof listed === 'string' ? listed : JSON.stringify(listed));
    acknowledged.push(address);
    // A `Response` with status 204 must not have a body; the constructor throws if it gets one.
    return new Response(acknowledgement.status === 204 ? null : 'Datenbank voll', acknowledgement);
  });
  commands = new RemoteCommands({ localProxyUrl: 'http://terminal/proxy/' });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

/**
 * One round takes ten seconds. The async variant also lets the promises between the timers settle,
 * without which the answers would not have been handled yet.
 */
const polls = (count: number) => vi.advanceTimersByTimeAsync(count * 10_000);

it('starts polling once for the life of the process', async () => {
  listed = [{ id: 1, type: 0 }];
  commands.pollForCommands(window);
  commands.pollForCommands(window);
  // Nothing happens before the first ten seconds are over. The next step leads to 19.9 seconds,
  // which holds just one round, so two calls have led to one acknowledgement.
  await vi.advanceTimersByTimeAsync(9_900);
  expect(acknowledged).toEqual([]);
  await polls(1);
  expect(acknowledged).toEqual(['http://terminal/proxy/commands/1/executed']);
  commands.stopPolling();
  // Stopping is final: a new call doesn't start the polling again, and three more rounds add
  // nothing.
  commands.pollForCommands(window);
  await polls(3);
  expect(acknowledged).toHaveLength(1);
});

it.each([
  [0, 'Reregister', undefined],
  [1, undefined, 'sudo wg-quick up wgm'],
  [2, undefined, 'sudo wg-quick down wgm'],
  [3, 'Restart', undefined],
  [7, 'Command not supported: {"id":"x","type":7}', undefined],
])('carries out and acknowledges command type %i', async (type, line, program) => {
  listed = [{ id: 'x', type }];
  commands.pollForCommands(window);
  await polls(1);
  expect(lines).toEqual(line ? [line] : []);
  // `undefined` stands for no program at all, as `spawn` then has no first call.
  expect(vi.mocked(spawn).mock.calls[0]?.[0]).toBe(program);
  // An unsupported type is acknowledged as well, so the proxy need not list it for ever.
  expect(acknowledged).toEqual(['http://terminal/proxy/commands/x/executed']);
});

it('acknowledges a command until that succeeds, and doesn’t carry it out anew', async () => {
  listed = [{ id: 'refused', type: 0 }];
  acknowledgement = { status: 500 };
  commands.pollForCommands(window);
  await polls(1);
  expect(lines).toEqual(['Reregister', 'Error while trying to mark command as executed: Datenbank voll']);
  acknowledgement = { status: 204 };
  listed = [
    { id: 'refused', type: 0 },
    { id: 'twice', type: 3 },
    { id: 'twice', type: 3 },
  ];
  await polls(1);
  // One attempt was refused in the first round, one succeeded in the second.
  expect(acknowledged.filter((address) => address.includes('refused'))).toHaveLength(2);
  // The first two lines are those of the first round. No second "Reregister" follows, as the
  // refused command was only acknowledged anew, whereas two entries with the same id in one answer
  // are both carried out.
  expect(lines.slice(2)).toEqual(['Restart', 'Restart']);
});

it('carries out a command once though a slow proxy still lists what has just been acknowledged', async () => {
  const after = (milliseconds: number, answer: () => Response) =>
    new Promise<Response>((resolve) => setTimeout(() => resolve(answer()), milliseconds));
  // The list fetched at 10 seconds arrives at 13, and the acknowledgement ends at 21. A list asked
  // for at 20 would arrive at 23 and still name the command, though it is done by then.
  vi.stubGlobal('fetch', (_address: string, { method }: { method: string }) =>
    method === 'GET' ? after(3000, () => Response.json([{ id: 1, type: 0 }])) : after(8000, () => new Response(null, { status: 204 })),
  );
  commands.pollForCommands(window);
  await vi.advanceTimersByTimeAsync(25_000);
  expect(lines).toEqual(['Reregister']);
});

it('survives answers that are no list of commands', async () => {
  commands.pollForCommands(window);
  // No JSON, JSON that is no list, and a list without a command: one round each. The good answer
  // after them shows that polling goes on.
  for (listed of ['<html>', { error: 'busy' }, [null]]) await polls(1);
  listed = [{ id: 1, type: 0 }];
  await polls(1);
  expect(acknowledged).toHaveLength(1);
});

it.each([
  [true, false],
  [false, true],
])('gives the border back its former state when the VPN command fails (up: %s)', (up, wasOpen) => {
  const color = { true: 'red', false: null };
  changeVpnState(up, window, () => wasOpen);
  // The border follows the wish at once, before the command has ended. For `up` true and `wasOpen`
  // false it is red first, and null after exit code 1.
  expect(window.events).toEqual([['toggle-border', color[`${up}`]]]);
  vpnCommand.stderr.emit('data', 'wg-quick: not found\n');
  vpnCommand.emit('close', 1);
  expect(window.events[1]).toEqual(['toggle-border', color[`${wasOpen}`]]);
  expect(lines.at(-1)).toBe('wg-quick: not found');
});

it.each([
  [true, [['toggle-border', 'red']]],
  [false, []],
])('tells a new page of a VPN that was opened before (%s)', (isOpen, events) => {
  acceptBorderQuestions(window, () => isOpen);
  // With the VPN closed the page gets no event at all, not one that clears the border.
  window.request('ask-border');
  expect(window.events).toEqual(events);
});

it('runs nothing on other systems than Linux, but tells the page all the same', () => {
  // Replaces the "linux" that the set-up gave for this test.
  vi.spyOn(process, 'platform', 'get').mockReturnValue('win32');
  changeVpnState(true, window);
  expect(window.events).toEqual([['toggle-border', 'red']]);
  expect(spawn).not.toHaveBeenCalled();
  expect(lines).toEqual(['OS not supported for this action: changeVpnState']);
});
