import { readFile } from 'node:fs/promises';
import type { CDPSession } from '@playwright/test';
import { Boards, knownGrids } from '../../backend/boards/boards';
import type { Terminal } from '../../backend/people/terminal';
import { tileAt } from '../../backend/world/tiles';
import { makeBoard } from '../support/boards';
import { test } from '../support/kiosk';
import { Wanderer } from './wanderer';

/** `npm run soak`: a terminal on a busy day. What it prints once a minute stays level, however long that day is. */
test('a terminal is touched all day', async ({ openKiosk }) => {
  const minutes = Number(process.env['SOAK_MINUTES'] || Infinity);
  const { page, backend, processId } = await openKiosk();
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

  const devTools = await page.context().newCDPSession(page);
  const browser = await page.context().browser()?.newBrowserCDPSession();
  const wanderer = new Wanderer(page, devTools);
  const begin = Date.now();
  for (let minute = 0; minute <= minutes; minute++) {
    while (Date.now() < begin + minute * 60_000) await wanderer.step();
    await wanderer.goHome();
    const processes = await browser?.send('SystemInfo.getProcessInfo');
    print({
      minutes: minute,
      touches: wanderer.touches,
      screens: wanderer.screens.size,
      ...(await measurePage(devTools)),
      'browser MB': await memoryOf(processes?.processInfo.map(({ id }) => id) ?? []),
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

async function measurePage(devTools: CDPSession) {
  await devTools.send('HeapProfiler.collectGarbage');
  const heap = await devTools.send('Runtime.getHeapUsage');
  const { nodes, jsEventListeners, documents } = await devTools.send('Memory.getDOMCounters');
  return {
    'scripts kB': heap.usedSize / 1000,
    'elements kB': heap.embedderHeapUsedSize / 1000,
    'buffers kB': heap.backingStorageSize / 1000,
    nodes,
    listeners: jsEventListeners,
    documents,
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
