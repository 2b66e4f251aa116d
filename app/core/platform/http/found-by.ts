import { HttpErrorResponse } from '@angular/common/http';
import { type OperatorFunction, map } from 'rxjs';

/**
 * For records that services only give all together: takes one of the list. It fails as a request for a single one does when
 * that has been deleted.
 */
export function foundBy<T>(isMeant: (record: T) => boolean): OperatorFunction<readonly T[], T> {
  return map((records) => {
    const record = records.find(isMeant);
    if (record) return record;
    const errorMessage = 'Das gibt es so nicht mehr: Jemand hat es inzwischen geändert oder gelöscht.';
    throw new HttpErrorResponse({ status: 404, error: { ApiResponse: { errorMessage } } });
  });
}
