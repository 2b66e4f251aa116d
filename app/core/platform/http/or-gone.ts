import { type MonoTypeOperatorFunction, type OperatorFunction, catchError, of, throwError } from 'rxjs';
import { isMissing } from './is-missing';

/** For deletions: a colleague, or an earlier try without an answer, may have deleted it already. */
export function orGone(): MonoTypeOperatorFunction<void> {
  return catchError((error: unknown) => (isMissing(error) ? of(undefined) : throwError(() => error)));
}

/** For settings that nobody has ever stored: some services say so by an empty answer, others by "not found". */
export function orNothing<Value>(): OperatorFunction<Value, Value | null> {
  return catchError((error: unknown) => (isMissing(error) ? of(null) : throwError(() => error)));
}
