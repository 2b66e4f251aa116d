import type { CalendarDayPanel } from './calendar-day-panel';

/** Dates stay the text that the service sends. */
export interface Calendar {
  readonly id: number;
  readonly name: string;
  /** The panel of a new event shows the time under the title. */
  readonly showTimeInPanelText: boolean;
  readonly showWholeWeek: boolean;
  readonly dayPanels: readonly CalendarDayPanel[];
  readonly creatorId: string;
  readonly createdAt: string;
  readonly editorId: string;
  readonly lastEditedAt: string;
  /** First and last name. */
  readonly creatorName: string;
  readonly editorName: string;
}
