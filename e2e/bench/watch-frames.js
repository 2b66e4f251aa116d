/** Runs in the page: keeps the time of its longest frame, in milliseconds, until somebody sets it back. */
window.longestFrame = 0;

let last = performance.now();
requestAnimationFrame(function note(now) {
  window.longestFrame = Math.max(window.longestFrame, now - last);
  last = now;
  requestAnimationFrame(note);
});
