import { Boards } from '../backend/boards/boards';
import { boxesOnCanvas } from './support/canvas';
import { test } from './support/test';

test('zz', async ({ page, backend, logIn }) => {
  test.setTimeout(200000);
  page.on('console', (m) => console.log(m.type(), m.text().slice(0, 300)));
  page.on('pageerror', (e) => console.log('ERR', e.stack));
  const boards = new Boards(backend.store);
  const panel = boards.panels.all().find(({ name }) => name === 'Garten')!;
  await page.setViewportSize({ width: 1920, height: 1080 });
  await logIn('Koordinator', `/panel/${panel.id}/content/edit`);
  const boxes = await boxesOnCanvas(page, 8);
  const mid = (b: any) => [b.x + b.width / 2, b.y + b.height / 2] as const;
  await page.waitForTimeout(500);
  await page.mouse.click(...mid(boxes[0]));
  await page.screenshot({ path: '/tmp/k0.png' });
  await page.mouse.dblclick(...mid(boxes[4]));
  await page.waitForTimeout(500);
  await page.screenshot({ path: '/tmp/k1.png' });
  // drag two selected
  await page.keyboard.down('Control');
  await page.mouse.click(...mid(boxes[2]));
  await page.mouse.click(...mid(boxes[3]));
  await page.keyboard.up('Control');
  await page.screenshot({ path: '/tmp/k2.png' });
  // drag out of the area
  await page.mouse.move(...mid(boxes[1]));
  await page.mouse.down();
  await page.mouse.move(900, 500, { steps: 5 });
  await page.mouse.move(1200, 1000, { steps: 5 });
  await page.screenshot({ path: '/tmp/k3.png' });
  await page.mouse.up();
  await page.setViewportSize({ width: 1280, height: 800 });
  await page.waitForTimeout(500);
  await page.screenshot({ path: '/tmp/k4.png' });
  await page.setViewportSize({ width: 900, height: 1200 });
  await page.waitForTimeout(500);
  await page.screenshot({ path: '/tmp/k5.png' });
});
