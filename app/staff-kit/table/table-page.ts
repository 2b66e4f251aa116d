import { type Signal, type WritableSignal, linkedSignal } from '@angular/core';

/** Which rows a table shows, as services want to know it. */
export interface TablePage {
  /** From 1. */
  readonly page: number;
  readonly pageSize: number;
  readonly orderBy: string;
  readonly orderDirection: 'asc' | 'desc';
}

/** For `[(page)]` of a table: another search leads back to the first page. There is none until the table knows its size. */
export function tablePage(search: Signal<unknown>): WritableSignal<TablePage | undefined> {
  return linkedSignal<unknown, TablePage | undefined>({
    source: search,
    computation: (_search, previous) => previous?.value && { ...previous.value, page: 1 },
  });
}

/** In small windows what is around the table scrolls (see `staff-table.component.css`). */
const LEAST_ROWS = 3;

/** Tables offer as many rows as fit, and two and three times as many. */
export function fittingPageSizes(windowHeight: number, rowHeight: number, takenHeight: number): readonly number[] {
  const rows = Math.max(LEAST_ROWS, Math.floor((windowHeight - takenHeight) / rowHeight));
  return [rows, 2 * rows, 3 * rows];
}
