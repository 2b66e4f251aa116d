import { DOCUMENT, Injectable, Injector, NgZone, afterNextRender, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { TREMOR } from './steady-touch';

/** Milliseconds in which nobody sees what has come, and decides to touch the very place that he has just touched. */
const SETTLING_TIME = 400;
/** The same for somebody who has pressed one place again and again, as for page after page: he goes on before he notices. */
const HABIT_TIME = 1000;
/** Pixels by which a trembling hand misses the place that it touches again. */
const SAME_PLACE = 64;

/** Of a press; the event itself would keep the former screen in memory. */
interface Press {
  /** As in events: milliseconds since the page was opened. */
  readonly time: number;
  readonly x: number;
  readonly y: number;
}

/**
 * Lets touches go by that were meant for the screen before: hands tremble and touch twice, and screens change under a
 * finger. Whoever is quick touches another place, or has seen the new screen first.
 */
@Injectable({ providedIn: 'root' })
export class StrayTouches {
  private readonly injector = inject(Injector);
  private changedAt = -Infinity;
  /** What fills the screen now is already on its way out: a busy device hears two touches before it draws. */
  private isChanging = false;
  private windowOpenedAt = -Infinity;
  private press?: Press;
  private lastMeantPress?: Press;
  private lastKey?: { key: string; time: number };
  private isStray = false;
  /** The last two presses were on one place of one screen. */
  private isHabit = false;
  /** When the first of several quick clicks began. */
  private seriesStart = 0;
  private path = '';

  constructor() {
    inject(Router).events.subscribe((event) => {
      if (event instanceof NavigationEnd) this.followPath(event.urlAfterRedirects);
    });
    const window = inject(DOCUMENT).defaultView;
    // The first to hear of all touches, so that nobody else hears of these.
    const listen = (type: string, listener: (event: PointerEvent) => void) =>
      window?.addEventListener(type, listener as EventListener, { capture: true });
    inject(NgZone).runOutsideAngular(() => {
      listen('pointerdown', (event) => this.onPress(event));
      listen('click', (event) => this.onClick(event));
      listen('dblclick', (event) => this.isStray && keepFromAll(event));
      window?.addEventListener('keydown', (event) => this.onKey(event), { capture: true });
    });
  }

  /** To be called when something else is about to fill the screen, or most of it. */
  screenHasChanged(): void {
    this.isChanging = true;
    const change = () => {
      this.isChanging = false;
      this.changedAt = performance.now();
    };
    afterNextRender(change, { injector: this.injector });
  }

  /** The same for a window: a button in it has the focus before anybody has seen it, however long it took to open. */
  windowOpens(): void {
    this.screenHasChanged();
    afterNextRender(() => (this.windowOpenedAt = performance.now()), { injector: this.injector });
  }

  /**
   * To be called with each press of a key or a switch; tells whether it was meant for the screen before. Only hands that
   * tremble and switches that bounce press again so soon.
   */
  isStrayKey(key: string, time = performance.now()): boolean {
    const last = this.lastKey;
    this.lastKey = { key, time };
    if (!last || last.key !== key) return false;
    const isAtOnce = last.time < this.changedAt && time - last.time < TREMOR;
    const isUnseen = last.time < this.windowOpenedAt && time - this.windowOpenedAt < TREMOR;
    // Whoever leaves again at once has changed nothing.
    return isAtOnce || (isUnseen && key !== 'Escape');
  }

  /** What stands behind the path only says more about the same screen. */
  private followPath(url: string): void {
    const path = url.split(/[?#]/)[0];
    if (path !== this.path) this.screenHasChanged();
    this.path = path;
  }

  private onPress(event: PointerEvent): void {
    const { lastMeantPress: last, changedAt } = this;
    const press = (this.press = { time: event.timeStamp, x: event.clientX, y: event.clientY });
    const isSamePlace = !!last && Math.hypot(last.x - press.x, last.y - press.y) < SAME_PLACE;
    const isFormerScreen = !!last && (this.isChanging || last.time < changedAt);
    // A mouse tells by itself which clicks belong together.
    const isRepeated = isSamePlace && isFormerScreen && event.pointerType !== 'mouse';
    const time = this.isHabit ? HABIT_TIME : SETTLING_TIME;
    this.isStray = isRepeated && (this.isChanging || press.time - changedAt < time);
    if (this.isStray) {
      event.stopImmediatePropagation();
      return;
    }
    // Two touches of a hand that trembles are one.
    if (!isSamePlace || press.time - last.time >= TREMOR) this.isHabit = isSamePlace && !isFormerScreen;
    this.lastMeantPress = press;
  }

  private onClick(click: PointerEvent): void {
    // Keys and programs mean what is there.
    if (!this.press || !click.detail) return;
    if (click.detail === 1) this.seriesStart = this.press.time;
    this.isStray ||= this.seriesStart < this.changedAt || (this.isChanging && click.detail > 1);
    if (this.isStray) keepFromAll(click);
  }

  private onKey(event: KeyboardEvent): void {
    const isTyping = event.target instanceof HTMLInputElement || event.target instanceof HTMLTextAreaElement;
    // Whoever rests on the key means one press; browsers press the button again and again.
    const isHeld = event.repeat && event.key === 'Enter' && !(event.target as HTMLElement).isContentEditable;
    if (!isTyping && (isHeld || (!event.repeat && this.isStrayKey(event.code, event.timeStamp)))) keepFromAll(event);
  }
}

function keepFromAll(event: Event): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}
