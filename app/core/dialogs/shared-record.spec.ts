/*
 * Checks how SharedRecord merges a form into a record that others change too. The variable
 * `stored` plays the service: reading returns it and writing replaces it, so a test changes it as
 * another person would and then looks at what a save has left there. The fake dialog counts its
 * questions and answers them by `saysYes`.
 */
import { EMPTY, firstValueFrom, defer, of, throwError } from 'rxjs';
import type { Dialogs } from './dialogs';
import { SharedRecord } from './shared-record';

interface Person {
  name: string;
  mail: string;
  board: number;
}

describe('a record that several people change', () => {
  const known: Person = { name: 'Mia', mail: '', board: 0 };
  let stored: Person;
  let saysYes: boolean;
  let questions: number;
  let isAnswerLost: boolean;
  let record: SharedRecord<Person>;

  // Sends the whole form, untouched fields included. Gives false when the save ends without a
  // value, 'failed' when it throws.
  const save = (changes: Partial<Person>) =>
    firstValueFrom(record.save({ ...known, ...changes }), { defaultValue: false }).catch(() => 'failed');

  beforeEach(() => {
    stored = known;
    saysYes = false;
    questions = 0;
    isAnswerLost = false;
    const dialogs = { confirm: () => defer(() => (questions++, saysYes ? of(undefined) : EMPTY)) } as unknown as Dialogs;
    record = new SharedRecord(
      dialogs,
      known,
      () => of(stored),
      (person) => {
        // Stored before the error is thrown, so only the answer gets lost.
        stored = person;
        return isAnswerLost ? throwError(() => new Error('lost')) : of(undefined);
      },
    );
  });

  it('keeps what others have set meanwhile', async () => {
    stored = { ...known, board: 7 };
    expect(await save({ mail: 'mia@example.org' })).toEqual(stored);
    expect(stored).toEqual({ name: 'Mia', mail: 'mia@example.org', board: 7 });
    // The form still shows the old board, and that still is nothing that its owner has chosen.
    await save({ mail: '' });
    expect(stored).toEqual({ ...known, board: 7 });
    expect(questions).toBe(0);
  });

  it('asks where another has changed the same', async () => {
    stored = { ...known, mail: 'other@example.org' };
    expect(await save({ mail: 'mia@example.org' })).toBe(false);
    expect(stored.mail).toBe('other@example.org');
    saysYes = true;
    expect(await save({ mail: 'mia@example.org' })).toEqual(stored);
    expect(stored.mail).toBe('mia@example.org');
  });

  it.each(['new@example.org', ''])('knows its own changes although the answer to them was lost; then "%s"', async (mail) => {
    isAnswerLost = true;
    expect(await save({ mail: 'first@example.org' })).toBe('failed');
    isAnswerLost = false;
    expect(await save({ mail })).toEqual(stored);
    expect(stored.mail).toBe(mail);
    expect(questions).toBe(0);
  });
});
