import type { MultipleChoiceAnswerRecord } from '../../../model/mappers/records/task.record';
import { hasContent } from '../../../tasks/shared/item-content';

/** What keeps a task from being answered. */
export function multipleChoiceProblem({ answers }: { answers: readonly MultipleChoiceAnswerRecord[] }): string | undefined {
  if (answers.filter(hasContent).length < 2) return 'Es müssen mindestens 2 Antworten vorhanden sein.';
  if (!answers.some((answer) => answer.correct && hasContent(answer)))
    return 'Es muss mindestens eine Antwort als "Korrekt" markiert werden.';
  return undefined;
}

/** Of the whole task, where each right answer brings points of its own. */
export function pointsFor(partialPoints: number, answers: readonly MultipleChoiceAnswerRecord[]): number {
  return Math.max(1, partialPoints * answers.filter(({ correct }) => correct).length);
}
