import ensureBuilt from '../../scripts/build.mjs';
import { makeWorld, removeFolder } from './world';

/** Before all browser tests: the application is built, and there is one example world that each test copies. */
export default async function prepare(): Promise<() => Promise<void>> {
  await ensureBuilt();
  const world = await makeWorld();
  process.env['EXAMPLE_WORLD'] = world;
  return () => removeFolder(world);
}
