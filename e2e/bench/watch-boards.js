/** Runs in the page: notes when a board was on the screen with a picture on each tile, and when the screen was last touched. */
window.boards = [];
window.touched = 0;
const paintedAt = new WeakMap();

new MutationObserver(() => {
  for (const picture of document.querySelectorAll('frontend-panel img:not([elementtiming])')) picture.setAttribute('elementtiming', 'tile');
}).observe(document, { childList: true, subtree: true });

new PerformanceObserver((paints) => {
  for (const { element, renderTime } of paints.getEntries()) if (element) paintedAt.set(element, renderTime);
  const tiles = [...document.querySelectorAll('frontend-panel')];
  const pictures = tiles.map((tile) => tile.querySelector('img'));
  const times = pictures.map((picture) => paintedAt.get(picture) ?? Infinity);
  const time = Math.max(...times);
  // Each tile has a picture of its own: one that stands in for others would make the board look quicker than it is.
  const isWhole = time < Infinity && new Set(pictures.map(({ src }) => src)).size === tiles.length;
  if (isWhole) window.boards.push({ name: tiles[0]?.getAttribute('aria-label'), count: tiles.length, time });
}).observe({ type: 'element' });

addEventListener('pointerdown', ({ timeStamp }) => (window.touched = timeStamp), { capture: true });
