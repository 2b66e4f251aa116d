import { Boards } from '../backend/boards/boards';
import { test } from './support/test';

test('looks', async ({ page, backend, logIn }) => {
  page.on('console', (m) => ['error','warning'].includes(m.type()) && console.log(m.text()));
  const boards = new Boards(backend.store);
  const board = boards.panels.all().find(({ name }) => name === 'Uhr und Wetter')?.navigationGridId;
  const addressOf = (name: string) =>
    `/menu/${board}/${boards.panels.all().find((tile) => tile.parentGridId === board && tile.name === name)?.id}`;
  await logIn('Koordinator', `/menu/${board}`);
  await page.waitForTimeout(2000);
  await page.screenshot({ path: '/tmp/s-board.png' });
  for (const [size, width, height] of [['l', 1920, 1080], ['m', 1280, 800], ['t', 800, 1280]] as const) {
    await page.setViewportSize({ width, height });
    for (const [key, name] of Object.entries({ o1: 'Wetter heute', o3: 'Wetter der nächsten Tage', d1: 'Wetter heute genau', d3: 'Wetter für drei Tage', d7: 'Wetter der Woche' })) {
      await page.goto(addressOf(name));
      await page.waitForTimeout(1200);
      await page.screenshot({ path: `/tmp/s-${key}-${size}.png` });
    }
  }
});
