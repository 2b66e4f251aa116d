/*
 * Runs `fillWorld` on a real temporary folder: first empty, then twice with new subjects and an
 * upgrade, and last with fewer upgrades than the folder has taken.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, vi } from 'vitest';
import { Store } from '../store/store';
import { fillWorld } from './world';

it('brings an older data folder up to date, and keeps what people made there', () => {
  const folder = mkdtempSync(join(tmpdir(), 'dadez-'));
  const store = new Store(folder);
  const tiles = store.records<{ id: number; name: string; isNew?: boolean }>('tiles');
  const add = (name: string) => () => void tiles.put({ id: tiles.nextId(), name });
  const names = () => tiles.all().map(({ name }) => name);
  const upgrade = vi.fn(() => tiles.all().forEach((tile) => tiles.put({ ...tile, name: tile.name.toUpperCase() })));

  fillWorld(store, '', { food: add('Tee') }, []);
  tiles.change(1, { name: 'Mein Tee' });
  vi.spyOn(console, 'warn').mockReturnValue();
  const halfDone = () => {
    add('Halb')();
    throw new Error('The board is gone');
  };
  // The second round must change nothing. "Halb" is missing because its transaction failed, and
  // "Beet" keeps its small letters because subjects are added after the upgrades.
  for (let start = 0; start < 2; start++) fillWorld(store, '', { food: add('Tee'), broken: halfDone, garden: add('Beet') }, [upgrade]);
  expect(names()).toEqual(['MEIN TEE', 'Beet']);

  // The folder has taken one upgrade by now and this call knows none, so 1 > 0 is refused.
  expect(() => fillWorld(store, '', {}, [])).toThrow('neueren Fassung');
  store.close();
  rmSync(folder, { recursive: true });
});
