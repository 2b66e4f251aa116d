import type { Panel } from '../board/panel';

/** The panel that stands for a weekday. */
export class CalendarDayPanel {
  constructor(
    readonly id: number,
    /** 1 Monday to 7 Sunday. */
    readonly dayOfWeek: number,
    readonly panelId: number,
    /** Without any field when the answer held no panel. */
    readonly panel: Panel | Record<string, never>,
    readonly calendarId: number,
  ) {}
}
