import { AxeBuilder } from '@axe-core/playwright';
import { type Page, expect } from '@playwright/test';

/** Checks what is on the screen against the rules of WCAG 2.2 AA that a program can check. `within` is a selector. */
export async function expectAccessible(page: Page, within = 'html'): Promise<void> {
  // Nobody can read what is still fading in. Tips do so without an animation; spinners never end.
  await page.waitForFunction(() => {
    const isMoving = ({ playState, effect }: Animation) => playState === 'running' && effect?.getComputedTiming().endTime !== Infinity;
    const tips = [...document.querySelectorAll('.p-tooltip')];
    return tips.every((tip) => getComputedStyle(tip).opacity === '1') && !document.getAnimations().some(isMoving);
  });
  const { violations } = await new AxeBuilder({ page })
    .include(within)
    .withTags(['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa'])
    .analyze();
  expect(violations.map(({ id, nodes }) => `${id}: ${nodes.map(({ html }) => html).join(' ')}`)).toEqual([]);
}
