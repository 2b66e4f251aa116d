/*
 * Runs one person's requests against a test back end and checks which stored files survive each
 * way of cleaning up. The steps build on each other: one tile is removed for good, another waits
 * in the recycle bin while sizes are measured, then the bin and the unused files are cleared and
 * the sizes compared.
 */
import { existsSync, writeFileSync } from 'node:fs';
import { expect, it } from 'vitest';
import type { StorageStatisticsRecord } from '../../app/model/mappers/records/storage.record';
import type { StorageUsage } from '../../app/model/storage/storage-usage';
import { Boards, knownGrids } from '../boards/boards';
import { logIn } from '../testing/person';
import { startTestBackend } from '../testing/test-backend';
import { BoardFiller, speaks } from '../world/tiles';
import { addFile, filePath, type StoredFile } from './files';

const backend = await startTestBackend();

it('removes the files of deleted tiles and those that nobody needs, and no others', async () => {
  const files = backend.store.records<StoredFile>('files');
  const boards = new Boards(backend.store);
  const [tile = 0, other = 0] = new BoardFiller(backend.store).fill(knownGrids.home, [
    speaks('Eislaufen', 'ice-skate'),
    speaks('Jojo', 'yo-yo'),
  ]);
  const karim = await logIn(backend, 'Karim Yilmaz');
  // Removal goes on after the request that starts it; an empty body from the status path ends the
  // wait.
  const until = async (path: string) => {
    while ((await karim.ask('GET', path)).body) await new Promise((resolve) => setTimeout(resolve, 5));
  };
  const pictures = async () => {
    await karim.ask('POST', 'core/storage-statistics');
    const { body } = await karim.ask('GET', 'core/storage-statistics');
    // Pictures come first in `dataSizes`.
    const { usedFilesSize, deletedFilesSize, unusedFilesSize } = (body as StorageStatisticsRecord).dataSizes[0]!;
    return { usedFilesSize, deletedFilesSize, unusedFilesSize };
  };
  // Files younger than ten minutes count as used, so without an old date none would be removed.
  for (const file of files.all()) files.put({ ...file, uploadedAt: '2024-01-01T00:00:00Z' });

  const picture = (name: string) => {
    const file = addFile(backend.store, 'pictures', name, Buffer.from('x'));
    return files.put({ ...file, uploadedAt: '2024-01-01T00:00:00Z' }).id;
  };
  const small = `${filePath(backend.store, picture('unbenutzt.png'))}.small`;
  writeFileSync(small, 'x');
  // On a page that has gone, somebody has ticked a box.
  const ticked = picture('arbeitstag.png');
  const contents = backend.store.records<{ id: number }>('contents');
  // The filled `checkboxContents` marks the record as one with results; if it were empty, the
  // picture's id would not be looked for.
  contents.put({ id: contents.nextId(), pictureWithContents: [{ file: ticked, checkboxContents: [{ id: 1 }] }] } as { id: number });

  const fileCount = files.ids().length;
  await karim.ask('DELETE', `core/panels/${other}`);
  await karim.ask('DELETE', `core/recycle-bin/panel/${other}`);
  await until('core/files/unused/status');
  expect(files.ids().length).toBeLessThan(fileCount);

  // Has to come before the first call of `pictures`, which has the statistics made.
  expect((await karim.ask('GET', 'core/storage-statistics')).status).toBe(404);
  await karim.ask('DELETE', `core/panels/${tile}`);
  const before = await pictures();
  // Each size must start above 0, or the zeros expected at the end would prove nothing.
  expect(Math.min(...Object.values(before))).toBeGreaterThan(0);
  const { deletedPanels } = (await karim.ask('GET', 'core/files/usages')).body as StorageUsage;
  expect(deletedPanels.find(({ panelId }) => panelId === tile)?.files.map(({ type }) => type)).toContain('picture');

  await karim.ask('DELETE', 'core/recycle-bin');
  await until('core/recycle-bin/status');
  expect(boards.deletedPanels.all()).toEqual([]);
  await karim.ask('DELETE', 'core/files/unused');
  await until('core/files/unused/status');
  // An unchanged `usedFilesSize` shows that no needed picture went.
  expect(await pictures()).toEqual({ ...before, deletedFilesSize: 0, unusedFilesSize: 0 });
  expect(existsSync(small)).toBe(false);
  expect(files.get(ticked)).toBeDefined();
});
