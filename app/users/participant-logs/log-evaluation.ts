import type { TaskResult } from '../../model/tasks/task-result';

/** How many answers wait for somebody to grade them. */
export function openEvaluations({ openEndedQuestionTextAnswers }: TaskResult): number {
  return openEndedQuestionTextAnswers.filter(({ points }) => points == null).length;
}

/** Only then does the result say what the participant has reached. */
export function isEvaluated(log: TaskResult): boolean {
  return openEvaluations(log) === 0;
}

export function hasResults(log: TaskResult): boolean {
  return log.totalPoints !== 0 || log.pageInteractions.length > 0 || !isEvaluated(log);
}
