import { firstValueFrom, of, throwError } from 'rxjs';
import { madeAlready } from './made-already';

const survey = (id: number, questionId: number, optionId: number, next: number | undefined, name = 'Musik') => ({
  id,
  name,
  questions: [{ id: questionId, options: [{ id: optionId, next }] }],
});
const parts = ({ name, questions }: ReturnType<typeof survey>) => ({ name, questions });

it.each([
  { case: 'the one whose answer got lost', stored: [survey(3, 7, 4, 7, 'Essen'), survey(4, 8, 24, 8)], found: 4 },
  { case: 'none that differs', stored: [survey(3, 7, 4, 7, 'Essen'), survey(4, 8, 24, undefined)], found: undefined },
  { case: 'none whose answers lead elsewhere', stored: [survey(4, 8, 24, 9)], found: undefined },
])('finds $case', async ({ stored, found }) => {
  expect(await firstValueFrom(madeAlready([survey(-1, -1, -1, -1)], of(stored), parts))).toBe(found);
});

it('asks for nothing before the first try', async () => {
  const all$ = throwError(() => new Error('asked'));
  expect(await firstValueFrom(madeAlready([], all$, parts))).toBeUndefined();
});
