/*
 * Checks how the way through a survey follows from its links and the chosen options, and how a
 * click changes the choice. Ids start at 1 but places at 0, so a link to 2 means the question at
 * place 1.
 */
import type { SurveyQuestion } from '../../../model/surveys/survey';
import { questionOrder, toggled } from './survey-path';

/** Questions with the ids 1, 2 …; each lists where its options lead. */
const leadingTo = (...ways: (number | undefined)[][]) =>
  ways.map((options, index) => ({ id: index + 1, answerOptions: options.map((nextQuestion) => ({ nextQuestion })) })) as SurveyQuestion[];

// Each row holds the links, the chosen options by question, and the expected places. On the circle
// the second question leads back to place 0, which is already in the order, so the walk ends.
it.each<[string, (number | undefined)[][], [number, number[]][], number[]]>([
  ['waits for an answer where the ways part', [[2, 3], [undefined], [undefined]], [], [0]],
  ['goes on where all answers lead to one question', [[2, 2], [undefined]], [], [0, 1]],
  ['follows the answer', [[2, 3], [undefined], [undefined]], [[0, [1]]], [0, 2]],
  ['follows several answers in the order in which they were chosen', [[2, 3], [undefined], [undefined]], [[0, [1, 0]]], [0, 2, 1]],
  ['ends on a circle', [[2], [1]], [[0, [0]], [1, [0]]], [0, 1]], // prettier-ignore
  ['ignores answers and questions that were removed', [[99]], [[0, [0, 5]]], [0]],
])('%s', (_, ways, selected, order) => {
  expect(questionOrder(leadingTo(...ways), new Map(selected))).toEqual(order);
});

it('takes an answer back when it is chosen again', () => {
  expect([toggled([1], 1, false), toggled([1], 0, false), toggled([1], 0, true), toggled([1, 0], 1, true)]).toEqual([[], [0], [1, 0], [0]]);
});
