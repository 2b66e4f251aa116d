import { defer, firstValueFrom, of, throwError } from 'rxjs';
import { NewRecord } from './new-record';

interface Group {
  id: number;
  name: string;
  description?: string | null;
}

it('is made once, however often its answer gets lost', async () => {
  const stored: Group[] = [{ id: 1, name: 'Küche' }];
  let isAnswerLost = true;
  const answer = () => (isAnswerLost ? throwError(() => new Error('lost')) : of(undefined));
  const record = new NewRecord<Omit<Group, 'id'>, Group>(
    () => of([...stored]),
    (values) => defer(() => (stored.push({ ...values, description: null, id: stored.length + 1 }), answer())),
    (made, values) => defer(() => (stored.splice(stored.indexOf(made), 1, { ...made, ...values }), answer())),
  );
  const save = (name: string) => firstValueFrom(record.save({ name, description: undefined })).catch(() => 'failed');

  expect(await save('Küche')).toBe('failed');
  expect(await save('Garten')).toBe('failed');
  isAnswerLost = false;
  await save('Werkstatt');
  // The first one is somebody else's.
  expect(stored.map(({ name }) => name)).toEqual(['Küche', 'Werkstatt']);
});
