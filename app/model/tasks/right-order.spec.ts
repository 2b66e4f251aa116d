/*
 * Checks which order counts as right when several cards bear the same word.
 */
import { rightOrder } from './right-order';

// In the second case the free place is skipped, and card 1 stays third because "M" can't stand for
// the "A" in the last place.
it.each([
  { word: 'MAMA', guessed: [3, 2, 1, 4], right: [3, 2, 1, 4] },
  { word: 'MAMA', guessed: [3, 4, '' as const, 1], right: [3, 4, 1, 2] },
  { word: 'HAUS', guessed: [2, 1, 3, 4], right: [1, 2, 3, 4] },
])('lets equal cards of $word change places: $guessed', ({ word, guessed, right }) => {
  // Ids count from 1 but order numbers from 0, so mixing them up would show.
  const cards = [...word].map((text, index) => ({ id: index + 1, orderNumber: index, textContent: { text } }));
  expect(rightOrder(cards, guessed).map(({ id }) => id)).toEqual(right);
});
