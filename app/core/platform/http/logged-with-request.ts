import { EMPTY, type Observable } from 'rxjs';

/**
 * For a failed request after which nothing more is to be done: the log names it already, and people can do without the
 * answer. Takes the place of an error handler, and of what `catchError` goes on with.
 */
export const loggedWithRequest = (): Observable<never> => EMPTY;
