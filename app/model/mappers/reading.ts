/**
 * A record as it may really arrive: any field can be missing or null. Mappers take this form,
 * so that the compiler asks for a substitute wherever a field is needed.
 */
export type Incomplete<T> = T extends (infer E)[]
  ? (Incomplete<E> | null)[]
  : T extends object
    ? { [K in keyof T]?: Incomplete<T[K]> | null }
    : T;

const reported = new Set<string>();

/** Each oddity is told once: terminals run for weeks, and one odd field may stand in hundreds of records. */
function report(oddity: string, ...details: unknown[]): void {
  if (reported.has(oddity)) return;
  reported.add(oddity);
  console.warn(oddity, ...details);
}

/** The value or, when the record lacks it, the substitute and a line in the log; `what` names the field ("survey name"). */
export function given<T>(value: T | null | undefined, substitute: T, what: string): T {
  if (value !== null && value !== undefined) return value;
  report(`An answer lacks: ${what}`);
  return substitute;
}

/**
 * Maps a list entry by entry. One that cannot be read is logged and left out, so that the others still arrive.
 * `what` names the entries ("survey questions").
 */
export function readEach<R, M>(records: R[] | null | undefined, what: string, read: (record: NonNullable<R>) => M): M[] {
  return given(records, [], what).flatMap((record) => {
    try {
      if (record === null || record === undefined) throw new Error('The entry is empty');
      return [read(record)];
    } catch (error) {
      console.warn(`Left out of ${what}:`, error, record);
      return [];
    }
  });
}
