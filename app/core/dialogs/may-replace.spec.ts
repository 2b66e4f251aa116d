/*
 * Checks that negative ids match the positive ones of the service only while references still fit.
 */
import { isStoredAs } from './may-replace';

const survey = (questionId: number, optionId: number, next: number | undefined, name = 'Musik') => ({
  name,
  questions: [{ id: questionId, options: [{ id: optionId, next }] }],
});

it.each([
  { case: 'with ids of the service', stored: survey(8, 24, 8), isSame: true },
  { case: 'with another text', stored: survey(8, 24, 8, 'Essen'), isSame: false },
  { case: 'with an answer that leads nowhere', stored: survey(8, 24, undefined), isSame: false },
  { case: 'with an answer that leads elsewhere', stored: survey(8, 24, 9), isSame: false },
])('tells whether what is stored $case is what was sent', ({ stored, isSame }) => {
  // Question and option both send -1, so -1 stands for 8 or 24: a `next` of 8 fits, 9 doesn't.
  expect(isStoredAs(survey(-1, -1, -1), stored)).toBe(isSame);
});
