/*
 * Runs a real store in a temporary folder to check two things: the parts kept in memory stay in
 * step with the table through writes, removals and a rollback, and reading everything in steps
 * still delivers later writes.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { Store } from './store';

let folder: string;
let store: Store;
beforeEach(() => (store = new Store((folder = mkdtempSync(join(tmpdir(), 'dadez-store-'))))));
afterEach(() => {
  store.close();
  rmSync(folder, { recursive: true });
});

it('keeps what is at hand of all records as they are, also when a change is taken back', () => {
  const people = store.records<{ id: number; name: string }>('people');
  people.put({ id: 1, name: 'Anna' });
  const names = store.digest('people', ({ id, name }: { id: number; name: string }) => ({ id, name }));
  expect(names.get(1)?.name).toBe('Anna');

  people.change(1, { name: 'Anna Berg' });
  people.put({ id: 2, name: 'Tom' });
  people.put({ id: 3, name: 'Mia' });
  people.remove(2);
  const fails = () =>
    store.transaction(() => {
      // The digest drops record 1 at once, and the database's rollback can't bring it back there.
      // The store makes the digest forget, so all() below reads the table anew.
      people.remove(1);
      people.put({ id: 4, name: 'Nobody' });
      throw new Error('taken back');
    });
  expect(fails).toThrow('taken back');
  expect(names.all()).toEqual([
    { id: 1, name: 'Anna Berg' },
    { id: 3, name: 'Mia' },
  ]);
});

it('reads all records a few at a time, and last what was written meanwhile', () => {
  const people = store.records<{ id: number; name: string }>('people');
  for (let id = 1; id <= 300; id++) people.put({ id, name: 'Anna' });
  const texts = store.texts();
  const first = texts.next().value!;
  expect(first.length).toBeLessThan(300);
  // Record 1 was in the first 50, which the reading has passed, so its new text can only come from
  // the writes noted meanwhile.
  people.put({ id: 1, name: 'Tom' });
  expect([...texts].at(-1)).toEqual([{ kind: 'people', id: 1, data: '{"id":1,"name":"Tom"}' }]);
});
