import { Injectable, inject } from '@angular/core';
import type { ReachableTile } from '../../interaction/interaction.service';
import { TileKeys } from '../../interaction/tile-keys';
import type { Grid } from '../../model/board/grid';
import { CalendarExit } from './calendar-exit';

/** Keys and gamepads in a calendar view. */
@Injectable()
export class CalendarKeys extends TileKeys {
  private readonly calendarExit = inject(CalendarExit);

  followTiles(tiles: readonly ReachableTile[], elements: readonly HTMLElement[], grid: Grid, first: ReachableTile | undefined): void {
    this.follow(tiles, elements, grid, first);
  }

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
