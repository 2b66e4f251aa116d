/*
 * Checks the polling of GamepadService without a browser's frames or a real gamepad. A stub
 * collects the requested polls, and nextFrame moves the fake clock, sets the buttons and runs what
 * was collected. The gamepad object is shared by the tests, so beforeEach disconnects it before
 * the service is injected.
 */
import { TestBed } from '@angular/core/testing';
import { InputCommand } from '../model/options/input-command';
import { replaceMembers } from '../testing/replace-members';
import { GamepadService } from './gamepad.service';

describe('GamepadService', () => {
  const frames: (() => void)[] = [];
  const gamepad = { index: 1, connected: false, buttons: Array.from({ length: 6 }, () => ({ pressed: false })) };
  let commands: InputCommand[];

  /** People take half a second from press to press. */
  function nextFrame(pressed: number[] = [], time = 0.25): void {
    vi.advanceTimersByTime(time * 1000);
    gamepad.buttons.forEach((button, index) => (button.pressed = pressed.includes(index)));
    // splice empties the list before the polls run, so a poll requested meanwhile waits for the
    // next call. Looping over the list itself would not end while the gamepad is connected.
    for (const poll of frames.splice(0)) poll();
  }

  function connect(isConnected: boolean): void {
    gamepad.connected = isConnected;
    const event = new Event(isConnected ? 'gamepadconnected' : 'gamepaddisconnected');
    window.dispatchEvent(Object.assign(event, { gamepad }));
  }

  beforeEach(() => {
    vi.useFakeTimers();
    frames.length = 0;
    vi.spyOn(console, 'log').mockReturnValue();
    // push returns the new length, at least 1, which serves as the frame id. The service takes 0
    // for no running loop.
    vi.stubGlobal('requestAnimationFrame', (poll: () => void) => frames.push(poll));
    replaceMembers(navigator, { getGamepads: () => [null, gamepad] });
    connect(false);
    commands = [];
    TestBed.inject(GamepadService)
      .getNavigationInput$()
      .subscribe((command) => commands.push(command));
  });

  it('tells each press once, and only of the buttons that mean something', () => {
    connect(true);
    // Button 2 gives ENTER and then nothing while held, 0 gives LEFT beside it, and 2 gives ENTER
    // again after its release. 4 and 5 give nothing, 1 gives RIGHT and 3 gives BACK.
    for (const pressed of [[], [2], [2], [2, 0], [], [2], [4, 5], [1], [3]]) nextFrame(pressed);
    const { LEFT, RIGHT, ENTER, BACK } = InputCommand;
    expect(commands).toEqual([ENTER, LEFT, ENTER, RIGHT, BACK]);
    // The second press of button 1 comes 40 ms after the first and is dropped.
    for (const pressed of [[], [1], [], [1]]) nextFrame(pressed, 0.02); // a switch that bounces
    expect(commands.slice(5)).toEqual([RIGHT]);
  });

  it('looks at the buttons only while a gamepad is connected', () => {
    expect(frames).toHaveLength(0);
    connect(true);
    connect(true);
    expect(frames).toHaveLength(1);
    nextFrame();
    expect(frames).toHaveLength(1);
    connect(false);
    // The frame requested before the disconnect still runs once, but asks for no other.
    nextFrame();
    expect(frames).toHaveLength(0);
  });
});
