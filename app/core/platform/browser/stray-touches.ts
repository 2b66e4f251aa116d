import { DOCUMENT, Injectable, Injector, NgZone, afterNextRender, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';

/** Milliseconds in which nobody sees what has come, and decides to touch the very place that he has just touched. */
const SETTLING_TIME = 400;
/** Pixels by which a trembling hand misses the place that it touches again. */
const SAME_PLACE = 64;

/**
 * Lets touches go by that were meant for the screen before: hands tremble and touch twice, and screens change under a
 * finger. Whoever is quick touches another place, or has seen the new screen first.
 */
@Injectable({ providedIn: 'root' })
export class StrayTouches {
  private readonly injector = inject(Injector);
  /** All times are those of events: milliseconds since the page was opened. */
  private changedAt = -Infinity;
  private press?: PointerEvent;
  private lastMeantPress?: PointerEvent;
  private isStray = false;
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
    });
  }

  /** To be called when something else is about to fill the screen, or most of it. */
  screenHasChanged(): void {
    afterNextRender(() => (this.changedAt = performance.now()), { injector: this.injector });
  }

  /** What stands behind the path only says more about the same screen. */
  private followPath(url: string): void {
    const path = url.split(/[?#]/)[0];
    if (path !== this.path) this.screenHasChanged();
    this.path = path;
  }

  private onPress(press: PointerEvent): void {
    if (!press.isPrimary) return;
    this.press = press;
    this.isStray = this.isRepeated(press);
    if (this.isStray) press.stopImmediatePropagation();
    else this.lastMeantPress = press;
  }

  /** A finger on the place whose touch has brought the new screen. A mouse tells by itself which clicks belong together. */
  private isRepeated({ pointerType, timeStamp, clientX, clientY }: PointerEvent): boolean {
    const last = this.lastMeantPress;
    if (!last || pointerType === 'mouse' || last.timeStamp > this.changedAt || timeStamp - this.changedAt > SETTLING_TIME) return false;
    return Math.hypot(clientX - last.clientX, clientY - last.clientY) < SAME_PLACE;
  }

  private onClick(click: PointerEvent): void {
    // Keys and programs mean what is there.
    if (!this.press || !click.detail) return;
    if (click.detail === 1) this.seriesStart = this.press.timeStamp;
    this.isStray ||= this.seriesStart < this.changedAt;
    if (this.isStray) keepFromAll(click);
  }
}

function keepFromAll(event: Event): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}
