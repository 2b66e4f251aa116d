/** What somebody wants who steers with keys, switches or a gamepad. */
export enum InputCommand {
  UP = 0,
  DOWN = 1,
  LEFT = 2,
  RIGHT = 3,
  ENTER = 4,
  BACK = 5,
  SCAN = 6,
}

const commandsByKey = new Map([
  ['ArrowUp', InputCommand.UP],
  ['ArrowDown', InputCommand.DOWN],
  ['ArrowLeft', InputCommand.LEFT],
  ['ArrowRight', InputCommand.RIGHT],
  ['Enter', InputCommand.ENTER],
  ['Backspace', InputCommand.BACK],
  ['+', InputCommand.SCAN],
]);

export function commandForKey(event: Pick<KeyboardEvent, 'key' | 'code'>): InputCommand | undefined {
  // The space bar is told by its place: layouts may give it another character.
  return event.code === 'Space' ? InputCommand.ENTER : commandsByKey.get(event.key);
}

/** Buttons of switches and gamepads, counted from 0. */
export function commandForButton(button: number): InputCommand | undefined {
  return [InputCommand.LEFT, InputCommand.RIGHT, InputCommand.ENTER, InputCommand.BACK][button];
}
