import { type Observable, map } from 'rxjs';
import type { UnsentAnswers } from '../unsent-answers';

/** What the services of the task kinds differ in when they send all answers at once. */
interface GuessKind<Data, Answer> {
  panelLogId: number;
  path: string;
  /** Whether the solution is known, so that nothing is to be sent. */
  isSolved(data: Data): boolean;
  toRequest(data: Data): unknown;
  solve(data: Data, answer: Answer): void;
}

/**
 * Sends the guesses of all records that have no solution yet in one request, also when there are none.
 * Pages without a task of this kind are gaps in the list.
 */
export function postOpenGuesses<Data, Answer>(
  unsentAnswers: UnsentAnswers,
  records: readonly (Data | undefined)[],
  { panelLogId, path, isSolved, toRequest, solve }: GuessKind<Data, Answer>,
): Observable<void> {
  const open = records.filter((data): data is Data => !!data && !isSolved(data));
  return unsentAnswers
    .post<Answer[]>(path, panelLogId, { guesses: open.map(toRequest) })
    .pipe(map((answers) => open.forEach((data, index) => solve(data, answers[index]))));
}
