import { Injectable } from '@angular/core';
import { type DisplayTimeOption, displayTimeChoices } from '../../model/options/display-time-option';
import * as rules from './display-time-rules';

/** Writes, reads and applies display times; see `display-time-rules.ts`. */
@Injectable({ providedIn: 'root' })
export class DisplayTimeService {
  readonly displayOptions = displayTimeChoices;
  readonly createTimingString = rules.createTimingString;
  readonly createDisplayTimeData = rules.createDisplayTimeData;
  readonly isValidTimingData = rules.isValidTimingData;

  /** Screens that follow the date simulation pass the simulated day. */
  shouldBeDisplayed(data: DisplayTimeOption, day = rules.startOfDay(new Date())): boolean {
    return rules.shouldBeDisplayed(data, day);
  }

  willNeverBeDisplayedAgain(text: string | null | undefined): boolean {
    return rules.willNeverBeDisplayedAgain(text, new Date());
  }
}
