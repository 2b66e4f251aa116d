import type { Weekday } from './weekdays';

export const displayTimeChoices = [
  'Anzeige nicht begrenzen',
  'Anzeigen ab',
  'Anzeigen bis',
  'Anzeigen zwischen',
  'Anzeigen zwischen (Jährlich)',
  'Anzeigen an Wochentagen',
] as const;
export type DisplayTimeChoice = (typeof displayTimeChoices)[number];

/** What an editor chooses for the time in which a panel, page or view is shown. */
export class DisplayTimeOption {
  startDate?: Date;
  endDate?: Date;
  weekdays: Weekday[] = [];
  /** Format of the date pickers. */
  format = 'dd.mm.yy';
  private chosen: DisplayTimeChoice = 'Anzeige nicht begrenzen';

  get option(): DisplayTimeChoice {
    return this.chosen;
  }

  /** Choices without dates leave the format alone, so that the pickers don't change while they close. */
  set option(option: DisplayTimeChoice) {
    this.chosen = option;
    if (option === 'Anzeigen zwischen (Jährlich)') this.format = 'dd.mm.';
    else if (['Anzeigen ab', 'Anzeigen bis', 'Anzeigen zwischen'].includes(option)) this.format = 'dd.mm.yy';
  }
}
