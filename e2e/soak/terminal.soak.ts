import { readFile } from 'node:fs/promises';
import { Boards, knownGrids } from '../../backend/boards/boards';
import type { Terminal } from '../../backend/people/terminal';
import { tileAt } from '../../backend/world/tiles';
import { makeBoard } from '../support/boards';
import { test } from '../support/kiosk';
import { DevTools } from './dev-tools';
import { Wanderer } from './wanderer';

/** `npm run soak`: a terminal on a busy day. What it prints once a minute stays level, however long that day is. */
test('a terminal is touched all day', async ({ openKiosk }) => {
  const minutes = Number(process.env['SOAK_MINUTES'] || Infinity);
  const { page, backend, processId, devTools } = await openKiosk();
  if (!backend) throw new Error('The boards have no back end');

  // Its home board leads to all others, also to those that only staff can reach.
  const boards = new Boards(backend.store);
  const behind = (name: string) => tileAt(boards, name).navigationGridId ?? 0;
  const [examples, awkward] = ['Beispiele für Tafeln', 'Werkstatt für Entwickler'];
  const start = makeBoard(backend.store, {
    tiles: [['Startebene', examples, awkward]],
    leadsTo: { Startebene: knownGrids.home, [examples]: behind(examples), [awkward]: behind(awkward) },
  });
  const terminals = backend.store.records<Terminal>('terminals');
  for (const terminal of terminals.all()) terminals.put({ ...terminal, rootGridId: start });
  await page.goto(new URL('/', page.url()).href);

  await page.context().browser()?.close(); // only parts from it

  const [terminal, browser] = await Promise.all([DevTools.ofPage(devTools), DevTools.ofBrowser(devTools)]);
  const wanderer = new Wanderer(terminal);
  const begin = Date.now();
  for (let minute = 0; minute <= minutes; minute++) {
    while (Date.now() < begin + minute * 60_000) await wanderer.step();
    await wanderer.goHome();
    const { processInfo } = await browser.send<{ processInfo: { id: number }[] }>('SystemInfo.getProcessInfo');
    print({
      minutes: minute,
      touches: wanderer.touches,
      screens: wanderer.screens.size,
      ...(await measurePage(terminal)),
      'browser MB': await memoryOf(processInfo.map(({ id }) => id)),
      'shell MB': await memoryOf([processId]),
    });
  }
});

function print(figures: Record<string, number>): void {
  const names = Object.keys(figures);
  const inColumns = (texts: unknown[]) => texts.map((text, index) => String(text).padStart((names[index]?.length ?? 0) + 2)).join('');
  if (!figures['minutes']) console.log(inColumns(names));
  console.log(inColumns(Object.values(figures).map(Math.round)));
}

async function measurePage(page: DevTools) {
  await page.send('HeapProfiler.collectGarbage');
  const [heap, counts] = await Promise.all([
    page.send<{ usedSize: number; embedderHeapUsedSize: number; backingStorageSize: number }>('Runtime.getHeapUsage'),
    page.send<{ nodes: number; jsEventListeners: number; documents: number }>('Memory.getDOMCounters'),
  ]);
  return {
    'scripts kB': heap.usedSize / 1000,
    'elements kB': heap.embedderHeapUsedSize / 1000,
    'buffers kB': heap.backingStorageSize / 1000,
    nodes: counts.nodes,
    listeners: counts.jsEventListeners,
    documents: counts.documents,
  };
}

/** Of these processes together, in megabytes; what they share counts once. Only Linux tells. */
async function memoryOf(processIds: number[]): Promise<number> {
  const sizes = processIds.map(async (id) => {
    const text = await readFile(`/proc/${id}/smaps_rollup`, 'utf8').catch(() => '');
    return Number(text.match(/^Pss:\s+(\d+)/m)?.[1] ?? 0); // some may just have ended
  });
  return (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0) / 1000;
}
