import type { DateRange } from './date-range';

/** Session storage. Boards forget the range when they open: it lasts while somebody looks at events and comes back. */
const keys = { from: 'calendarView-From', to: 'calendarView-To' } as const;

export function storeRange({ from, to }: DateRange): void {
  sessionStorage.setItem(keys.from, JSON.stringify(from));
  sessionStorage.setItem(keys.to, JSON.stringify(to));
}

export function storedRange(): DateRange | undefined {
  const [from, to] = [keys.from, keys.to].map((key) => new Date(sessionStorage.getItem(key)?.replaceAll('"', '') ?? NaN));
  return Number.isNaN(from.getTime()) || Number.isNaN(to.getTime()) ? undefined : { from, to };
}
