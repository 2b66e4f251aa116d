import { getStartQuestionIndex } from './survey-answer-filter';
import type { SurveyQuestion } from '../../../model/surveys/survey';

/** Chosen options in the order in which they were chosen, by question. Both are places in their lists. */
export type SelectedAnswers = ReadonlyMap<number, readonly number[]>;

/** The places of the questions that a participant meets, as far as his answers tell. */
export function questionOrder(questions: readonly SurveyQuestion[], selected: SelectedAnswers): number[] {
  const order = new Set([getStartQuestionIndex(questions)]);
  // What is added meanwhile is visited, too.
  for (const index of order) {
    const question = questions[index];
    if (!question) continue;
    for (const id of nextQuestions(question, selected.get(index) ?? [])) {
      const next = questions.findIndex((each) => each.id === id);
      if (next >= 0) order.add(next);
    }
  }
  return [...order];
}

/** Without an answer the way goes on only where all answers lead to the same question. */
function nextQuestions({ answerOptions }: SurveyQuestion, chosen: readonly number[]): number[] {
  if (chosen.length > 0) return chosen.flatMap((position) => answerOptions[position]?.nextQuestion ?? []);
  const [first, ...others] = answerOptions.map(({ nextQuestion }) => nextQuestion);
  return first !== undefined && others.every((next) => next === first) ? [first] : [];
}

export function toggled(chosen: readonly number[], option: number, canSelectMultiple: boolean): number[] {
  if (canSelectMultiple) return chosen.includes(option) ? chosen.filter((each) => each !== option) : [...chosen, option];
  return chosen[0] === option ? [] : [option];
}
