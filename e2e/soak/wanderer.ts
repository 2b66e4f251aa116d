import { setTimeout as wait } from 'node:timers/promises';
import type { DevTools } from './dev-tools';

interface Target {
  name: string;
  x: number;
  y: number;
}

/** Where somebody goes who has seen enough of a screen. */
const WAYS_OUT = ['Zur Startebene', 'Zur Hauptebene', 'Logo', 'Zurück navigieren', 'Wiedergabe beenden'];
const TOUCHES_PER_SCREEN = 12;

/** What leads nowhere, or back, is touched that much less often than what leads on. */
const BOREDOM = 5;

/** Milliseconds that somebody waits for what he hasn't touched in vain before. */
const PATIENCE = 1500;

/** Somebody who touches everything, always what has been touched least, so that in time no board and no page is left out. */
export class Wanderer {
  touches = 0;
  readonly screens = new Set<string>();
  /** Touches by screen and thing; one that led nowhere counts more. */
  private readonly counts = new Map<string, number>();
  private screen = '';
  private touchesHere = 0;

  /** @param home the address of the first board */
  constructor(
    private readonly page: DevTools,
    private readonly home: string,
  ) {}

  async step(): Promise<void> {
    const targets = await this.look();
    const wayOut = this.touchesHere >= TOUCHES_PER_SCREEN && targets.find(({ name }) => WAYS_OUT.includes(name));
    await this.touch(wayOut || this.leastTouched(targets));
  }

  async goHome(): Promise<void> {
    for (let step = 0; step < 30; step++) {
      const targets = await this.look();
      if (this.screen === this.home) return;
      // A dialog may lie over the ways out; it has its own.
      await this.touch(targets.find(({ name }) => WAYS_OUT.includes(name)) ?? this.leastTouched(targets));
    }
    throw new Error(`Nobody gets home from ${this.screen}`);
  }

  private leastTouched(targets: Target[]): Target {
    return targets.reduce((least, target) => (this.count(target) < this.count(least) ? target : least));
  }

  private count({ name }: Target): number {
    return this.counts.get(`${this.screen} ${name}`) ?? (WAYS_OUT.includes(name) ? BOREDOM : 0);
  }

  private async touch(target: Target): Promise<void> {
    this.touches++;
    this.touchesHere++;
    const { x, y } = target;
    await this.page.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x, y }] });
    await this.page.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
    await wait(300 + Math.random() * 700);

    const isWayOut = WAYS_OUT.includes(target.name);
    const patience = isWayOut || this.count(target) < BOREDOM ? PATIENCE : 0;
    const end = Date.now() + patience;
    while (Date.now() < end && (await this.address()) === this.screen) await wait(200);
    if (await this.page.evaluate(() => document.activeElement?.matches('input, textarea')))
      await this.page.send('Input.insertText', { text: 'Ja ' });
    const hasLedOn = !isWayOut && (await this.address()) !== this.screen;
    this.counts.set(`${this.screen} ${target.name}`, this.count(target) + (hasLedOn ? 1 : BOREDOM));
  }

  /** What can be touched. A screen that stays without anything is one where people are stuck. */
  private async look(): Promise<Target[]> {
    const address = await this.address();
    if (address !== this.screen) [this.screen, this.touchesHere] = [address, 0];
    this.screens.add(address);
    for (let attempt = 0; attempt < 100; attempt++) {
      const targets = await this.page.evaluate(findTargets);
      if (targets?.length) return targets;
      await wait(300);
    }
    throw new Error(`There is nothing to touch at ${address}`);
  }

  private address(): Promise<string> {
    return this.page.evaluate(() => location.pathname);
  }
}

/** Runs in the page. */
function findTargets(): Target[] {
  const elements = [...document.querySelectorAll<HTMLElement>('frontend-panel, button, a, iframe, input, textarea')];
  return elements.flatMap((element) => {
    const { left, top, width, height } = element.getBoundingClientRect();
    const [x, y] = [left + width / 2, top + height / 2];
    const isOnTop = element.contains(document.elementFromPoint(x, y));
    const name = element.ariaLabel || element.title || element.innerText || element.tagName;
    return isOnTop && !element.matches(':disabled') ? [{ name, x, y }] : [];
  });
}
