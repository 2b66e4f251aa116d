import type { DateRange } from './date-range';

/** Session storage. Boards forget the range when they open: it lasts while somebody looks at events and comes back. */
const keys = { from: 'calendarView-From', to: 'calendarView-To', storedOn: 'calendarView-StoredOn' } as const;

export function storeRange({ from, to }: DateRange): void {
  sessionStorage.setItem(keys.from, JSON.stringify(from));
  sessionStorage.setItem(keys.to, JSON.stringify(to));
  sessionStorage.setItem(keys.storedOn, new Date().toDateString());
}

export function storedRange(): DateRange | undefined {
  // Whoever comes back on another day wants to see that one.
  if (sessionStorage.getItem(keys.storedOn) !== new Date().toDateString()) return undefined;
  const [from, to] = [keys.from, keys.to].map((key) => new Date(sessionStorage.getItem(key)?.replaceAll('"', '') ?? NaN));
  return Number.isNaN(from.getTime()) || Number.isNaN(to.getTime()) ? undefined : { from, to };
}
