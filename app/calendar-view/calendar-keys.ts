import { Injectable, inject } from '@angular/core';
import { TileKeys } from '../interaction/tile-keys';
import { CalendarExit } from './calendar-exit';

/** Keys and gamepads in a calendar view. */
@Injectable()
export class CalendarKeys extends TileKeys {
  private readonly calendarExit = inject(CalendarExit);

  /** The days before stay until the next ones are there, and may be opened. */
  protected override isWaiting(): boolean {
    return false;
  }

  protected override canGoBack(): boolean {
    return this.calendarExit.canNavigateBack;
  }

  protected override goBack(): void {
    this.calendarExit.navigateBack();
  }
}
