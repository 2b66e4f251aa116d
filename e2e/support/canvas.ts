import type { Page } from '@playwright/test';
import type Konva from 'konva';

export interface Place {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Where the frames of the page's boxes are on the screen, without their borders, in the order in which they were drawn. */
export async function boxesOnCanvas(page: Page, count: number): Promise<Place[]> {
  // A canvas says nothing of what is drawn on it; its kit does.
  const places = await page.waitForFunction((expected) => {
    const stage = (window as unknown as { Konva?: { stages: Konva.Stage[] } }).Konva?.stages[0];
    const frames = stage?.find<Konva.Rect>('.content').filter((shape) => shape.draggable() && shape.width() > 0) ?? [];
    if (!stage || frames.length !== expected) return undefined;
    const { left, top } = stage.container().getBoundingClientRect();
    return frames
      .sort((a, b) => Number(a.id()) - Number(b.id()))
      .map((frame) => {
        const { x, y } = frame.absolutePosition();
        return { x: left + x, y: top + y, width: frame.width(), height: frame.height() };
      });
  }, count);
  // Touches reach what was drawn last: in that frame, something else may still lie there.
  await page.evaluate(() => new Promise(requestAnimationFrame));
  return (await places.jsonValue()) ?? [];
}
