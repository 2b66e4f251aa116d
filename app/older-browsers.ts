/**
 * What the oldest browsers that we build for lack, most of all iPads that stay at iPadOS 16. It is loaded before the
 * application, whose libraries call these, too. Whatever else they lack is refused by lint.
 */

URL.canParse ??= (address, base) => {
  try {
    return !!new URL(address, base);
  } catch {
    return false;
  }
};

AbortSignal.any ??= (signals) => {
  const any = new AbortController();
  for (const signal of signals) {
    const abort = () => any.abort(signal.reason);
    if (signal.aborted) abort();
    else signal.addEventListener('abort', abort, { signal: any.signal });
  }
  return any.signal;
};

Element.prototype.checkVisibility ??= function (this: Element, options) {
  return this.getClientRects().length > 0 && (!options?.visibilityProperty || getComputedStyle(this).visibility === 'visible');
};

export {};
