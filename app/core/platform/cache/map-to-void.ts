import { map, type OperatorFunction } from 'rxjs';

/** Turns a request's answer into a bare signal that it is done. */
export function mapToVoid<T>(): OperatorFunction<T, void> {
  return map(() => undefined);
}
