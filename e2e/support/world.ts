import { copyFileSync, linkSync, mkdirSync, readdirSync } from 'node:fs';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { startBackend } from '../../backend/server';

/** A data folder with the example world, and the keys of its identity server: making them takes a back end most of its start. */
export async function makeWorld(): Promise<string> {
  const folder = await mkdtemp(join(tmpdir(), 'dadez-world-'));
  const backend = await startBackend({ dataFolder: folder });
  void backend.identity; // makes its keys on first use
  // Hands in tests choose their files from the computer.
  const settings = backend.store.records<{ id: string }>('settings');
  for (const { id } of settings.all()) settings.remove(id);
  await backend.close();
  return folder;
}

/** Gives a test a world of its own. */
export function copyWorld(world: string, dataFolder: string): void {
  mkdirSync(join(dataFolder, 'files'), { recursive: true });
  for (const entry of readdirSync(world, { withFileTypes: true })) {
    if (entry.isFile()) copyFileSync(join(world, entry.name), join(dataFolder, entry.name));
  }
  // Stored files are replaced or removed, never written to.
  for (const name of readdirSync(join(world, 'files'))) linkSync(join(world, 'files', name), join(dataFolder, 'files', name));
}

export const removeFolder = (folder: string): Promise<void> => rm(folder, { recursive: true, force: true, maxRetries: 10 });
