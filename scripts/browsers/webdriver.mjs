/*
 * Turns a `send` function for WebDriver commands into the set of actions that `withHands` expects,
 * so that browsers with different transports share it. The window gets its size first, and only
 * then are the actions handed out.
 */
import { withHands } from './hands.mjs';

const keys = { Backspace: '\uE003', Tab: '\uE004', Enter: '\uE007', Escape: '\uE00C', Delete: '\uE017' };

/** @param send sends a command of the WebDriver protocol, and gives its answer */
export async function useWebDriver(send, { width, height }, end) {
  const act = (type, ...actions) => send('PerformActions', { actions: [{ type, id: type, actions }] });
  const ask = (question, ...args) => send('ExecuteScript', { script: `return (${question})(...arguments)`, args });
  const setSize = (size) => send('SetWindowRect', { x: 0, y: 0, ...size });

  await setSize({ width, height });
  const [pageWidth, pageHeight] = await ask(() => [innerWidth, innerHeight]);
  // If 800 is asked for and the page is 715 high, the frame takes 85, and the window is set to 2 *
  // 800 - 715 = 885.
  await setSize({ width: 2 * width - pageWidth, height: 2 * height - pageHeight }); // the page has a frame around it

  return withHands({
    ask,
    end,
    go: (url) => send('Navigate', { url }),
    click: (x, y) => act('pointer', { type: 'pointerMove', x, y }, { type: 'pointerDown', button: 0 }, { type: 'pointerUp', button: 0 }),
    async type(text) {
      for (const value of keys[text] ?? text) await act('key', { type: 'keyDown', value }, { type: 'keyUp', value });
    },
    screenshot: async () => Buffer.from(await send('TakeScreenshot', { full: false }), 'base64'),
  });
}
