import { type Observable, map, of, switchMap, tap } from 'rxjs';
import { loggedWithRequest } from '../platform/http/logged-with-request';
import { isRefused } from '../platform/http/until-connected';

/**
 * Something new that a form makes. The service may have made it although its answer got lost: then the next try finds and
 * changes that, instead of making a second one. Make it with the form: it notes what there is before.
 */
export class NewRecord<Values extends object, T extends { id: unknown }, Result = unknown> {
  /** Others may have made the same. Read while somebody is still at it, so that nobody waits when he saves. */
  private known?: readonly T[];
  /** All but what was refused: whoever makes the same after that is somebody else. */
  private readonly sent: Values[] = [];

  /**
   * @param readAll delivers those among which it will be, as they are stored now
   * @param change is given what an earlier try has made
   * @param isMadeOf tells what an earlier try has made by what was sent
   */
  constructor(
    private readonly readAll: () => Observable<readonly T[]>,
    private readonly create: (values: Values) => Observable<Result>,
    private readonly change: (made: T, values: Values) => Observable<Result>,
    private readonly isMadeOf: (record: T, sent: Values) => boolean = hasValues,
  ) {
    readAll().subscribe({ next: (all) => (this.known = all), error: loggedWithRequest });
  }

  /** As far as is known: there was such a one before the form opened. */
  wasThere(isMeant: (record: T) => boolean): boolean {
    return !!this.known?.some(isMeant);
  }

  save(values: Values): Observable<Result> {
    return this.findMade().pipe(
      switchMap((made) => {
        this.sent.push(values);
        return (made ? this.change(made, values) : this.create(values)).pipe(
          tap({ error: (error: unknown) => isRefused(error) && this.sent.pop() }),
        );
      }),
    );
  }

  private findMade(): Observable<T | undefined> {
    const { known, sent } = this;
    // What can't be told from what there was before may be somebody else's.
    if (!known || !sent.length) return of(undefined);
    const isMade = (record: T) => sent.some((values) => this.isMadeOf(record, values)) && !known.some(({ id }) => id === record.id);
    return this.readAll().pipe(map((all) => all.find(isMade)));
  }
}

/** What wasn't sent the service may have chosen itself. */
function hasValues(record: object, sent: object): boolean {
  return Object.entries(sent).every(([field, value]) => value == null || record[field as keyof typeof record] === value);
}
