/*
 * Takes pictures of the weather widgets to be looked at by eye: it puts a panel with two pages on
 * the home board, opens it and photographs both pages at three window sizes. It compares nothing,
 * so it fails only when a step can't be carried out.
 */
import { knownGrids } from '../backend/boards/boards';
import { BoardFiller } from '../backend/world/tiles';
import { weather } from '../backend/world/widgets';
import type { Part } from '../backend/world/pages';
import { test } from './support/test';

test('looks', async ({ page, backend, logIn }) => {
  page.on('console', (m) => ['error','warning'].includes(m.type()) && console.log(m.text()));
  // The four numbers are grid lines: column start and end, then row start and end. With four
  // columns and three rows, [2,5,2,4] covers the last three columns and the last two rows.
  const at = (part: Part, area: [number, number, number, number]) => ({ ...part, area });
  const [panelId] = new BoardFiller(backend.store).fill(knownGrids.home, [
    { name: 'W', place: [5, 5], pages: [
      { columns: '1fr 1fr', rows: '1fr 1fr', parts: [at(weather('detail', 7), [1,2,1,2]), at(weather('overview', 3), [2,3,1,2]), at(weather('overview', 1, 'vandrelta.metacom'), [1,2,2,3]), at(weather('detail', 3, 'vandrelta.metacom'), [2,3,2,3])] },
      { columns: '1fr 1fr 1fr 1fr', rows: '1fr 1fr 1fr', parts: [at(weather('overview', 1), [1,2,1,2]), at(weather('overview', 3), [2,4,1,2]), at(weather('detail', 1), [1,2,2,3]), at(weather('detail', 3), [2,5,2,4])] },
    ] },
  ]);
  await logIn('Betrachter', `/menu/${knownGrids.home}/${panelId}`);
  for (const [size, width, height] of [['l', 1920, 1080], ['m', 1280, 800], ['t', 800, 1280]] as const) {
    await page.setViewportSize({ width, height });
    await page.waitForTimeout(1500);
    await page.screenshot({ path: `/tmp/w1-${size}.png` });
    await page.getByRole('button', { name: 'Nächste Seite' }).click();
    await page.waitForTimeout(1500);
    await page.screenshot({ path: `/tmp/w2-${size}.png` });
    // Returns to the first page, where the next size has to start.
    await page.getByRole('button', { name: 'Vorherige Seite' }).click();
  }
});
