import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll } from 'vitest';
import { type Backend, type BackendSettings, startBackend } from '../server';

/** A back end with the example world for all tests of a file. It goes with them. */
export async function startTestBackend(settings: Omit<BackendSettings, 'dataFolder'> = {}): Promise<Backend> {
  const dataFolder = mkdtempSync(join(tmpdir(), 'dadez-'));
  const backend = await startBackend({ ...settings, dataFolder });
  afterAll(async () => {
    await backend.close();
    rmSync(dataFolder, { recursive: true });
  });
  return backend;
}
