import type { Panel } from '../board/panel';

/** The panel that stands for a weekday. */
export interface CalendarDayPanel {
  readonly id: number;
  /** 1 Monday to 7 Sunday. */
  readonly dayOfWeek: number;
  readonly panelId: number;
  /** Absent when the answer held none. */
  readonly panel?: Panel;
  readonly calendarId: number;
}
