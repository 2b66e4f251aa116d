import { Injectable, inject } from '@angular/core';
import dayjs from 'dayjs';
import type { DisplayTimeOption } from '../../model/options/display-time-option';
import { startOfDay } from './display-time-rules';
import { DisplayTimeService } from './display-time.service';

/** Finds the days on which a board changes, for those who want to look ahead. */
@Injectable({ providedIn: 'root' })
export class GridTimeSimulationService {
  private readonly displayTimeService = inject(DisplayTimeService);

  /**
   * Today and each day of the next three months on which other pages or views are shown than the day before.
   * Nothing when the board has neither pages nor views.
   */
  calculateEventfulDays(
    pages: readonly { displayTimeString?: string | null }[],
    gridViewEntries: readonly { displayTime?: string | null }[],
  ): Date[] {
    const texts = [...pages.map((page) => page.displayTimeString), ...gridViewEntries.map((entry) => entry.displayTime)];
    if (texts.length === 0) return [];

    const items = texts.map((text) => this.displayTimeService.createDisplayTimeData(text));
    const today = startOfDay(new Date());
    const lastDay = dayjs(today).add(3, 'month');
    const days = [today];
    let shown = this.getEntriesAtTime(items, today);
    for (let day = dayjs(today).add(1, 'day'); !day.isAfter(lastDay); day = day.add(1, 'day')) {
      const date = startOfDay(day.toDate());
      const shownThen = this.getEntriesAtTime(items, date);
      if (this.sameEntries(shown, shownThen)) continue;
      days.push(date);
      shown = shownThen;
    }
    return days;
  }

  getEntriesAtTime(items: readonly DisplayTimeOption[], date: Date): DisplayTimeOption[] {
    return items.filter((item) => this.displayTimeService.shouldBeDisplayed(item, date));
  }

  /** Whatever their order. */
  sameEntries(first: readonly DisplayTimeOption[], second: readonly DisplayTimeOption[]): boolean {
    const entries = new Set(first);
    return first.length === second.length && second.every((entry) => entries.has(entry));
  }
}
