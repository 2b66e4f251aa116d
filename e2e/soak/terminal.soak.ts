import { readFile } from 'node:fs/promises';
import { toBuffer } from 'qrcode';
import { Boards, knownGrids } from '../../backend/boards/boards';
import { LearningPaths } from '../../backend/learning/learning-paths';
import { type Terminal, terminalViewer } from '../../backend/people/terminal';
import type { Store } from '../../backend/store/store';
import { tileAt } from '../../backend/world/tiles';
import { makeBoard } from '../support/boards';
import { cameraArguments, holdBeforeCamera } from '../support/camera';
import { expect, test } from '../support/kiosk';
import { DevTools } from './dev-tools';
import { Wanderer } from './wanderer';

test.use({ browserArguments: cameraArguments });

/**
 * `npm run soak`: a terminal on a busy day. What it prints once a minute stays level, however long that day is, as soon as there
 * are as many pictures as the application keeps for other boards: each drawing among them is a document with nodes of its own.
 */
test('a terminal is touched all day', async ({ openKiosk }) => {
  const minutes = Number(process.env['SOAK_MINUTES'] || Infinity);
  const { page, backend, processId, devTools } = await openKiosk();
  if (!backend) throw new Error('The boards have no back end');

  await holdBeforeCamera(await toBuffer(JSON.stringify({ firstname: 'Anna', lastname: 'Berg' })));
  await expect(page.getByText('Wetter', { exact: true })).toBeVisible({ timeout: 120_000 });
  const start = makeStart(backend.store);
  await page.goto(new URL('/', page.url()).href);

  await page.context().browser()?.close(); // only parts from it

  const [terminal, browser] = await Promise.all([DevTools.ofPage(devTools), DevTools.ofBrowser(devTools)]);
  const wanderer = new Wanderer(terminal, `/menu/${start}`);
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

/** The terminal's home board. It leads to all others, also to those that only staff can reach; first to what does more than speak. */
function makeStart(store: Store): number {
  const boards = new Boards(store);
  const ways = [
    ['Lernen', 'Aufgaben'], // and surveys
    ['Arbeit'], // with a list for signing in
    ['Mein Tag'], // with calendars
    ['Beispiele für Ebenen', 'Uhr und Wetter'],
    ['Beispiele für Ebenen'],
    ['Werkstatt für Entwickler'],
  ];
  const behind = ways.map((names) => [names.at(-1) ?? '', tileAt(boards, ...names).navigationGridId ?? 0] as const);
  const names = behind.map(([name]) => name);
  const start = makeBoard(store, {
    tiles: [names.slice(0, 4), ['', ...names.slice(4), 'Startebene']],
    leadsTo: { ...Object.fromEntries(behind), Startebene: knownGrids.home },
  });
  // The free place is for the example path, as if whoever stands here were a participant.
  const { allocations } = new LearningPaths(store);
  for (const path of allocations.all())
    allocations.put({ ...path, id: allocations.nextId(), gridId: start, row: 1, column: 0, studentGuid: terminalViewer.id });
  const terminals = store.records<Terminal>('terminals');
  for (const terminal of terminals.all()) terminals.put({ ...terminal, rootGridId: start });
  return start;
}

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
