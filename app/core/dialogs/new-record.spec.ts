/*
 * Checks how `NewRecord` chooses between making and changing when answers fail. The list `stored`
 * plays the service: a change reaches it first and is answered afterwards, so a failed save has
 * still left its record there.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { NEVER, defer, firstValueFrom, of, throwError } from 'rxjs';
import { NewRecord } from './new-record';

interface Group {
  id: number;
  name: string;
  description?: string | null;
}

describe('something new', () => {
  let stored: Group[];
  /** Of the answer to the next change; absent: all is well. */
  let failure: number | undefined;

  const answer = () => (failure === undefined ? of(undefined) : throwError(() => new HttpErrorResponse({ status: failure })));
  // Hands out a copy: with the list itself, records made later would count as known from the start
  // and never be found again.
  const newRecord = (readAll = () => of([...stored])) =>
    new NewRecord<Omit<Group, 'id'>, Group>(
      readAll,
      (values) => defer(() => (stored.push({ ...values, description: null, id: stored.length + 1 }), answer())),
      (made, values) => defer(() => (stored.splice(stored.indexOf(made), 1, { ...made, ...values }), answer())),
    );
  // The undefined description is stored as null; fields sent without a value are not compared, so
  // the record is still found.
  const save = (record: ReturnType<typeof newRecord>, name: string) =>
    firstValueFrom(record.save({ name, description: undefined })).catch(() => 'failed');

  beforeEach(() => {
    stored = [{ id: 1, name: 'Küche' }];
    failure = undefined;
  });

  it('is made once, however often its answer gets lost', async () => {
    const record = newRecord();
    failure = 0;
    expect(await save(record, 'Küche')).toBe('failed');
    // Finds id 2, which the first try made, and renames it; id 1 has the same name but was known
    // before.
    expect(await save(record, 'Garten')).toBe('failed');
    failure = undefined;
    await save(record, 'Werkstatt');
    // The first one is somebody else's.
    expect(stored.map(({ name }) => name)).toEqual(['Küche', 'Werkstatt']);
  });

  it('never takes the place of what a colleague has made after a refusal', async () => {
    const record = newRecord();
    failure = 400;
    await save(record, 'Garten');
    // Takes the place of what the refused try had left in the list.
    stored[1] = { id: 2, name: 'Garten', description: 'Von Karim' };
    failure = undefined;
    await save(record, 'Garten');
    // The null at the end belongs to a third record: a refused try is forgotten, so nothing is
    // searched for.
    expect(stored.map(({ description }) => description)).toEqual([undefined, 'Von Karim', null]);
  });

  it('is made without waiting to hear what there is', async () => {
    await save(
      newRecord(() => NEVER),
      'Garten',
    );
    expect(stored).toHaveLength(2);
  });
});
