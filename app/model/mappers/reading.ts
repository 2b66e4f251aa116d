/**
 * A record as it may really arrive: any field can be missing or null. Mappers take this form,
 * so that the compiler asks for a substitute wherever a field is needed.
 */
export type Incomplete<T> = T extends (infer E)[]
  ? (Incomplete<E> | null)[]
  : T extends object
    ? { [K in keyof T]?: Incomplete<T[K]> | null }
    : T;

/** The oddities that stand in the log already. */
export const reported = new Set<string>();

/** Each oddity is told once: terminals run for weeks, and one odd field may stand in hundreds of records. */
export function report(oddity: string, ...details: unknown[]): void {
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

let losses = 0;

/** Logs something that the records hold and the model lacks. */
export function leaveOut(what: string, error: unknown, record: unknown): void {
  losses++;
  report(`Left out of ${what}: ${error}`, record);
}

/** What `read` gives, and whether it had to leave out anything that the records hold. */
export function noticeLosses<M>(read: () => M): { model: M; isIncomplete: boolean } {
  const before = losses;
  const model = read();
  return { model, isIncomplete: losses > before };
}

/**
 * Maps a list entry by entry. One that cannot be read is logged and left out, so that the others still arrive.
 * `what` names the entries ("survey questions").
 */
export function readEach<R, M>(records: R[] | null | undefined, what: string, read: (record: NonNullable<R>) => M): M[] {
  const list = given(records, [], what);
  const models: M[] = [];
  if (!Array.isArray(list)) leaveOut(what, 'not a list', list);
  else {
    for (const record of list) {
      // An empty entry holds nothing that could be lost.
      if (record === null || record === undefined) report(`An answer holds empty ${what}`);
      else {
        try {
          models.push(read(record));
        } catch (error) {
          leaveOut(what, error, record);
        }
      }
    }
  }
  return models;
}

/**
 * Like `readEach`, for lists in which places count: one entry that cannot be read makes the whole list fail.
 */
export function readAll<R, M>(records: R[] | null | undefined, what: string, read: (record: NonNullable<R>) => M): M[] {
  return given(records, [], what).map((record) => {
    if (record === null || record === undefined) throw new Error(`Empty among the ${what}`);
    return read(record);
  });
}

/** Maps a record that may be missing. One that cannot be read is logged and left out. */
export function readOptional<R, M>(record: R | null | undefined, what: string, read: (record: R) => M): M | undefined {
  if (record === null || record === undefined) return undefined;
  try {
    return read(record);
  } catch (error) {
    leaveOut(what, error, record);
    return undefined;
  }
}

/** A moment as services write it. Without a zone it is universal time. Calendar times are local and have their own rules. */
export function readMoment(text: string): Date {
  return new Date(momentText(text));
}

/** The same as text, with its zone. */
export function momentText(text: string): string {
  return /T[\d:.]+$/.test(text) ? `${text}Z` : text;
}

/** The date text, or where none can be read the first day of year 1, which the services write for "unknown". */
export function readDateText(text: string | null | undefined, what: string): string {
  const isDate = !Number.isNaN(Date.parse(text ?? ''));
  return momentText(given(isDate ? text : undefined, '0001-01-01', what));
}
