import { TestBed } from '@angular/core/testing';

vi.setConfig({ testTimeout: 20_000 }); // also for a machine that has other work

/** jsdom lays nothing out, so there are no sizes to report. */
globalThis.ResizeObserver ??= class implements ResizeObserver {
  observe(): void {}
  unobserve(): void {}
  disconnect(): void {}
};

/** jsdom doesn't know this property, and Angular binds only to known ones. */
if (!('inert' in HTMLElement.prototype)) Object.defineProperty(HTMLElement.prototype, 'inert', { value: false, writable: true });

/**
 * All tests, those of other files too, share one window: whatever one replaced or stored there is put back.
 * Its components go first, since they may still need it.
 */
afterEach(() => {
  TestBed.resetTestingModule();
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  localStorage.clear();
  sessionStorage.clear();
  document.body.replaceChildren();
});
