import type { Dayjs } from 'dayjs';
import type { SeasonMode } from '../../model/widgets/date-time-settings';

export interface Season {
  name: string;
  /** Its slot in an image set. */
  picture: string;
}

const seasons: readonly Season[] = [
  { name: 'Frühling', picture: '1_spring' },
  { name: 'Sommer', picture: '2_summer' },
  { name: 'Herbst', picture: '3_autumn' },
  { name: 'Winter', picture: '4_winter' },
];

export function seasonOf(date: Dayjs, mode: SeasonMode): Season {
  const hasBegun = mode === 'meterological' || date.date() >= 21;
  // By the calendar, the first days of a season's first month belong to the one before, as the whole month before does.
  const month = hasBegun ? date.month() : date.month() - (date.month() % 3 === 2 ? 1 : 0);
  return seasons[Math.floor(((month + 10) % 12) / 3)];
}
