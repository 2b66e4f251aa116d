import { type Observable, map, switchMap, tap } from 'rxjs';

/**
 * Something new that a form makes. The service may have made it although its answer got lost: then the next try finds and
 * changes that, instead of making a second one.
 */
export class NewRecord<Values extends object, T extends Values & { id: unknown }, Result = unknown> {
  /** Others may have the same name. */
  private known?: ReadonlySet<unknown>;
  private readonly sent: Values[] = [];

  /**
   * @param readAll delivers those among which it will be, as they are stored now
   * @param change is given what an earlier try has made
   */
  constructor(
    private readonly readAll: () => Observable<readonly T[]>,
    private readonly create: (values: Values) => Observable<Result>,
    private readonly change: (made: T, values: Values) => Observable<Result>,
  ) {}

  save(values: Values): Observable<Result> {
    return this.readAll().pipe(
      tap((all) => (this.known ??= new Set(all.map(({ id }) => id)))),
      map((all) => all.find((record) => !this.known?.has(record.id) && this.sent.some((sent) => isMadeOf(record, sent)))),
      switchMap((made) => {
        this.sent.push(values);
        return made ? this.change(made, values) : this.create(values);
      }),
    );
  }
}

/** What wasn't sent the service may have chosen itself. */
function isMadeOf<Values extends object>(record: Values, sent: Values): boolean {
  return Object.entries(sent).every(([field, value]) => value == null || record[field as keyof Values] === value);
}
