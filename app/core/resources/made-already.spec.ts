/*
 * Checks which stored record `madeAlready` takes for the one whose creation went unanswered, and
 * that it answers at once when nothing was sent.
 */
import { NEVER, firstValueFrom, of } from 'rxjs';
import { idsBefore, madeAlready } from './made-already';

const survey = (id: number, questionId: number, optionId: number, next: number | undefined, name = 'Musik') => ({
  id,
  name,
  questions: [{ id: questionId, options: [{ id: optionId, next }] }],
});
/**
 * Leaves out the record's own id, which is -1 in what was sent and 4 in what is stored.
 */
const parts = ({ name, questions }: ReturnType<typeof survey>) => ({ name, questions });

it.each([
  { case: 'the one whose answer got lost', stored: [survey(3, 7, 4, 7, 'Essen'), survey(4, 8, 24, 8)], found: 4 },
  { case: 'none that differs', stored: [survey(3, 7, 4, 7, 'Essen'), survey(4, 8, 24, undefined)], found: undefined },
  { case: 'none whose answers lead elsewhere', stored: [survey(4, 8, 24, 9)], found: undefined },
  { case: "none that there was before, though it is the same: a colleague's", before: [survey(4, 8, 24, 8)], found: undefined },
])('finds $case', async ({ before = [], stored = before, found }) => {
  const known = idsBefore(of(before));
  // The sent option leads to its own question, -1 to -1, as 8 leads to 8 in the stored survey that
  // is found.
  expect(await firstValueFrom(madeAlready([survey(-1, -1, -1, -1)], known, of(stored), parts))).toBe(found);
});

it('lets nobody who makes something new wait to hear what there is', async () => {
  expect(await firstValueFrom(madeAlready([], idsBefore(NEVER), NEVER, parts))).toBeUndefined();
});
