import { TestBed } from '@angular/core/testing';
import { reported } from '../model/mappers/reading';

vi.setConfig({ testTimeout: 20_000 }); // also for a machine that has other work

/** jsdom lays nothing out, so there are no sizes to report. */
globalThis.ResizeObserver ??= class implements ResizeObserver {
  observe(): void {}
  unobserve(): void {}
  disconnect(): void {}
};

/** jsdom doesn't know this property, and Angular binds only to known ones. */
if (!('inert' in HTMLElement.prototype)) Object.defineProperty(HTMLElement.prototype, 'inert', { value: false, writable: true });

/** Newer versions of Node have storages of their own, which hide the window's. */
declare const jsdom: { window: Window };
for (const name of ['localStorage', 'sessionStorage'] as const) {
  Object.defineProperty(globalThis, name, { configurable: true, value: jsdom.window[name] });
}

type Listening = { mock: { calls: Parameters<EventTarget['addEventListener']>[] } };
let listening: [EventTarget, Listening][] = [];

beforeEach(() => {
  listening = [window, document].map((target: EventTarget) => [target, vi.spyOn(target, 'addEventListener')]);
});

/**
 * All tests, those of other files too, share one window: whatever one replaced or stored there is put back.
 * Its components go first, since they may still need it. Then those listen no more that would for as long as the window lives.
 */
afterEach(() => {
  TestBed.resetTestingModule();
  for (const [target, { mock }] of listening) for (const listener of mock.calls) target.removeEventListener(...listener);
  reported.clear();
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  localStorage.clear();
  sessionStorage.clear();
  document.body.replaceChildren();
});
