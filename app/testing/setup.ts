/** jsdom lays nothing out, so there are no sizes to report. */
globalThis.ResizeObserver ??= class implements ResizeObserver {
  observe(): void {}
  unobserve(): void {}
  disconnect(): void {}
};

/** jsdom doesn't know this property, and Angular binds only to known ones. */
if (!('inert' in HTMLElement.prototype)) Object.defineProperty(HTMLElement.prototype, 'inert', { value: false, writable: true });
