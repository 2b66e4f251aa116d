/*
 * Pins down which judgement each kind of answer gets, by calling the rules directly with small
 * guesses. The cases sit at the borders: complete, partly right, too little right, and not
 * evaluated yet, where a rule gives undefined.
 */
import { BoxedAudioContent } from '../../../model/contents/boxed-audio-content';
import { judgeCategoryAssignment, judgeLabeling, judgeMultipleChoice, judgeOrdering, judgeSpotTheErrors } from './judge-guess';

describe('the sound after an answer says', () => {
  // One hit is enough for 'Partial', whether a right answer is missing or a wrong one was added.
  // Choosing nothing gives no judgement, not 'Wrong'.
  it.each([
    [[1, 2], [1, 2], 'Correct'],
    [[1, 2], [1], 'Partial'],
    [[1], [1, 3], 'Partial'],
    [[1, 2], [3], 'Wrong'],
    [[1], [], undefined],
    [undefined, [1], undefined],
  ])('of multiple choice %j, chosen %j: %s', (correctAnswers, selectedAnswers, judgement) => {
    expect(judgeMultipleChoice({ contentId: 1, correctAnswers, selectedAnswers })).toBe(judgement);
  });

  // Positions are compared one by one: 1, 2, 4, 3 has two right and two wrong, which still
  // balances, while 1, 3, 2 has one right against two wrong.
  it.each([
    [[1, 2, 3, 4], [1, 2, 3, 4], 'Correct'],
    [[1, 2, 3, 4], [1, 2, 4, 3], 'Partial'],
    [[1, 2, 3], [1, 3, 2], 'Wrong'],
    [undefined, [1], undefined],
  ])('of the order %j, given as %j: %s', (correctOrder, guessedOrder, judgement) => {
    expect(judgeOrdering({ contentId: 1, correctOrder, guessedOrder })).toBe(judgement);
  });

  it('how many items lie in their category', () => {
    const correctAssignments = [1, 2, 3].map((taskItemId) => ({ taskItemId, categoryIndex: 0 }));
    // The third item has no guess and counts as wrong: two against one.
    const guessedAssignments = correctAssignments.slice(0, 2);
    expect(judgeCategoryAssignment({ contentId: 1, correctAssignments, guessedAssignments })).toBe('Partial');
    expect(judgeCategoryAssignment({ contentId: 1, correctAssignments, guessedAssignments: [] })).toBe('Wrong');
  });

  it('how many labels are right, whatever their letter case', () => {
    const correctLabelTexts = new Map([
      ['1', ['Berlin']],
      ['2', ['Rhein', 'Der Rhein']],
    ]);
    const guess = (...texts: [string, string][]) => ({ contentId: 1, correctLabelTexts, guessedLabelTexts: new Map(texts) });
    expect(judgeLabeling(guess(['1', 'berlin'], ['2', 'der rhein']))).toBe('Correct');
    // An empty text is a wrong label, so it stands one against one.
    expect(judgeLabeling(guess(['1', 'Berlin'], ['2', '']))).toBe('Partial');
    expect(judgeLabeling(guess(['1', 'Bonn']))).toBe('Wrong');
  });

  it('how many errors were found', () => {
    // The boxes are the keys of the guess map, so the guess has to hold these very objects.
    const errorBoxes = [1, 2].map((x) => new BoxedAudioContent(x, { x, y: 0, width: 5, height: 5 }, null, null, false, 0));
    const found = (...isFound: boolean[]) => ({
      contentId: 1,
      guessedPositions: [],
      errorBoxes,
      finished: true,
      isCorrectGuessMap: new Map(),
      wasLocationGuessedMap: new Map(errorBoxes.map((box, index) => [box, isFound[index]])),
    });
    expect([found(true, true), found(true, false), found(false, false)].map(judgeSpotTheErrors)).toEqual(['Correct', 'Partial', 'Wrong']);
    // The rule asks only whether this map is there; its entries don't matter.
    expect(judgeSpotTheErrors({ ...found(true, true), isCorrectGuessMap: undefined })).toBeUndefined();
  });
});
