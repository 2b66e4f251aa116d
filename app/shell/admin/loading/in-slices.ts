import { type Signal, afterRenderEffect, computed, linkedSignal } from '@angular/core';

const FIRST = 12;
const MORE = 8;

/**
 * The start of a long list, and a little more after each time that it was drawn: people can touch what they see while the
 * rest comes.
 * @param subject what the list is about; that of another begins anew
 */
export function inSlices<T>(list: Signal<readonly T[]>, subject: Signal<unknown> = computed(() => undefined)): Signal<readonly T[]> {
  const count = linkedSignal({ source: subject, computation: () => FIRST });
  afterRenderEffect((onCleanup) => {
    if (count() === Infinity) return;
    // Once all of it is there, what is added shows at once.
    const next = count() < list().length ? count() + MORE : Infinity;
    const timer = setTimeout(() => count.set(next));
    onCleanup(() => clearTimeout(timer));
  });
  return computed(() => (count() < list().length ? list().slice(0, count()) : list()));
}
