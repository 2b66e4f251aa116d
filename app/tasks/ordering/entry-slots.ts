import type { OrderingEntry } from '../../model/tasks/ordering-task-content';

/** Places for entries, filled or free. */
export type Slots = readonly (OrderingEntry | undefined)[];

/** Where the entries of an ordering task lie. A place keeps its number when its entry leaves. */
export interface EntrySlots {
  /** The row to be filled, in the right order in the end. */
  ordered: Slots;
  /** Entries that wait for their place. */
  available: Slots;
}

export type Row = keyof EntrySlots;
export interface SlotPlace {
  row: Row;
  index: number;
}

/** @param guessedOrder as in the participant's record; empty: nobody has begun, so only the fixed entries have their place */
export function fillSlots(entries: readonly OrderingEntry[], guessedOrder: readonly (number | '')[]): EntrySlots {
  const isIn = ({ id, orderNumber, isFixedAtStart }: OrderingEntry, index: number) =>
    guessedOrder.length > 0 ? guessedOrder[index] === id : isFixedAtStart && orderNumber === index;
  const ordered = entries.map((_, index) => entries.find((entry) => isIn(entry, index)));
  return { ordered, available: entries.filter((entry) => !ordered.includes(entry)) };
}

/** Entries change places; a free place moves to where the entry came from. */
export function swap(slots: EntrySlots, from: SlotPlace, to: SlotPlace): EntrySlots {
  const [moved, displaced] = [slots[from.row][from.index], slots[to.row][to.index]];
  const withEntry = (result: EntrySlots, { row, index }: SlotPlace, entry: OrderingEntry | undefined) => ({
    ...result,
    [row]: result[row].map((each, place) => (place === index ? entry : each)),
  });
  return withEntry(withEntry(slots, from, displaced), to, moved);
}
