import type { Panel } from '../model/board/panel';

export interface DayLayout {
  rows: number;
  columns: number;
  panels: Panel[];
}

/** How many times as wide as high the place for the tiles is on usual screens. */
const PLACE = 1.8;

/** One day has the whole screen: its tiles stand in reading order, in as many columns as make their pictures largest. */
export function dayLayout(panels: readonly Panel[]): DayLayout {
  const rowsIn = (columns: number) => Math.ceil(panels.length / columns);
  const pictureIn = (columns: number) => Math.min(PLACE / columns, 1 / rowsIn(columns));
  const choices = panels.map((_panel, index) => index + 1);
  const columns = choices.reduce((best, choice) => (pictureIn(choice) > pictureIn(best) ? choice : best), 1);
  return {
    rows: rowsIn(columns),
    columns,
    panels: panels.map((panel, index) => panel.with({ row: Math.floor(index / columns), column: index % columns })),
  };
}
