/** Runs in the page: notes when a board was on the screen with a picture on each tile, and when a finger last left it. */
window.boards = [];
window.touched = 0;
let shown = '';

/** Tiles may stay for the next board, whose pictures the browser then doesn't report as painted: so frames are watched. */
function watch() {
  const tiles = [...document.querySelectorAll('frontend-panel')];
  const pictures = tiles.map((tile) => tile.querySelector('img'));
  const addresses = new Set(pictures.map((picture) => picture?.complete && picture.naturalWidth && picture.src));
  // Each tile has a picture of its own: one that stands in for others would make the board look quicker than it is.
  const isWhole = tiles.length > 0 && addresses.size === tiles.length && !addresses.has(false) && !addresses.has(0);
  const board = isWhole ? [...addresses].join() : '';
  if (board && board !== shown) {
    const name = tiles[0].getAttribute('aria-label');
    // The task after this frame finds it on the screen.
    setTimeout(() => window.boards.push({ name, count: tiles.length, time: performance.now() }));
  }
  shown = board; // also when there is none: somebody may come back from a page to the board before
  requestAnimationFrame(watch);
}
requestAnimationFrame(watch);

addEventListener('pointerup', ({ timeStamp }) => (window.touched = timeStamp), { capture: true });
