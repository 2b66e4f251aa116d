import type { ClickFrequency, ClickRecord } from '../../core/resources/administration/terminal-records';

/** What was asked for. It stays with its figures, whatever people choose next. */
export interface Question {
  gridId: number;
  gridName: string;
  considerSublevel: boolean;
  start: Date;
  end: Date;
}

/** Clicks of each panel, the busiest first. */
export interface CountedClicks {
  question: Question;
  clicks: ClickRecord[];
}

/** The same clicks by hour, weekday, month and year. */
export interface ClickRate {
  question: Question;
  frequencies: ClickFrequency[];
}
