import { type MonoTypeOperatorFunction, catchError, of, throwError } from 'rxjs';
import { isMissing } from './is-missing';

/** For deletions: a colleague, or an earlier try without an answer, may have deleted it already. */
export function orGone(): MonoTypeOperatorFunction<void> {
  return catchError((error: unknown) => (isMissing(error) ? of(undefined) : throwError(() => error)));
}
