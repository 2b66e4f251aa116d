import type { ModelSignal } from '@angular/core';

/** Puts a record with another value in the place of the present one, so that whoever holds it learns of the change. */
export function setIn<T extends object, Key extends keyof T>(record: ModelSignal<T>, key: Key, value: T[Key]): void {
  record.update((present) => ({ ...present, [key]: value }));
}
