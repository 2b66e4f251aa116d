import { type Signal, afterRenderEffect, computed, linkedSignal } from '@angular/core';

/** How many items are drawn at once. */
interface Slices {
  first: number;
  more: number;
}

const rows: Slices = { first: 12, more: 8 };

/**
 * The start of a long list, and a little more each time that it was drawn: people can touch what they see while the rest
 * comes. What is there already stays, and a few new items join it at once.
 * @param subject what the list is about; that of another begins anew
 * @param slices fewer where an item is more than the row of a table
 */
export function inSlices<T>(list: Signal<readonly T[]>, subject?: Signal<unknown>, { first, more }: Slices = rows): Signal<readonly T[]> {
  const count = linkedSignal<{ length: number; subject: unknown }, number>({
    source: () => ({ length: list().length, subject: subject?.() }),
    computation: (now, previous) => {
      const drawn = previous?.source.subject === now.subject ? Math.min(previous?.value ?? 0, previous?.source.length ?? 0) : 0;
      return Math.max(first, drawn + more);
    },
  });
  afterRenderEffect((onCleanup) => {
    if (count() >= list().length) return;
    const timer = setTimeout(() => count.update((drawn) => drawn + more));
    onCleanup(() => clearTimeout(timer));
  });
  return computed(() => (count() < list().length ? list().slice(0, count()) : list()));
}
