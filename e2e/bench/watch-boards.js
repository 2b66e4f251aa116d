/** Runs in the page: notes when so many tiles of a board have been painted, and when the screen was last touched. */
window.paints = [];
window.touched = 0;

let last = '';
new MutationObserver(() => {
  const tiles = document.querySelectorAll('frontend-panel');
  const name = tiles[0]?.getAttribute('aria-label') ?? '';
  const state = `${name} ${tiles.length}`;
  if (state === last) return;
  last = state;
  // The message arrives once the next frame has been handed over.
  requestAnimationFrame(() => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = () => window.paints.push({ name, count: tiles.length, time: performance.now() });
    port2.postMessage(undefined);
  });
}).observe(document, { childList: true, subtree: true, attributes: true, attributeFilter: ['aria-label'] });

addEventListener('pointerdown', ({ timeStamp }) => (window.touched = timeStamp), { capture: true });
