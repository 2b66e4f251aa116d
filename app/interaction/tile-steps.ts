import { InputCommand } from '../model/options/input-command';

interface Place {
  row: number;
  column: number;
}

const rowByRow = (a: Place, b: Place) => a.row - b.row || a.column - b.column;
const columnByColumn = (a: Place, b: Place) => a.column - b.column || a.row - b.row;

/** Where a step leads on a board whose rows are shown as columns. */
export const transposedCommands: Partial<Record<InputCommand, InputCommand>> = {
  [InputCommand.UP]: InputCommand.LEFT,
  [InputCommand.LEFT]: InputCommand.UP,
  [InputCommand.DOWN]: InputCommand.RIGHT,
  [InputCommand.RIGHT]: InputCommand.DOWN,
};

/**
 * The panel that a step leads to; absent where the board ends. The panels form one row: from the end of a row or column
 * the way goes on at the start of the next.
 */
export function stepFrom<P extends Place>(panels: readonly P[], from: Place, command: InputCommand): P | undefined {
  const isUpright = command === InputCommand.UP || command === InputCommand.DOWN;
  const isForward = command === InputCommand.DOWN || command === InputCommand.RIGHT;
  const ordered = [...panels].sort(isUpright ? columnByColumn : rowByRow);
  const index = ordered.findIndex((panel) => panel.row === from.row && panel.column === from.column);
  return ordered[index + (isForward ? 1 : -1)];
}

/** The panels that name the column and the row of a place, as far as the board has them read. */
export function headersOf<P extends Place>(
  panels: readonly P[],
  { row, column }: Place,
  { readColumnInformation, readRowInformation }: { readColumnInformation: boolean; readRowInformation: boolean },
): P[] {
  const columnHeader = readColumnInformation && row > 0 && panels.find((panel) => panel.row === 0 && panel.column === column);
  const rowHeader = readRowInformation && column > 0 && panels.find((panel) => panel.column === 0 && panel.row === row);
  return [columnHeader, rowHeader].filter((panel) => !!panel);
}
