import { isLoadingError } from '../dialogs/toast/request-failure';

/** Seconds between two tries; the last one stays. */
const PAUSES = [1, 2, 5, 15];
/** Milliseconds. A server that is silent isn't there either, and the next try may find it. */
const PATIENCE = 20_000;

/**
 * Loads a part of the application without which a page would stay empty: `loadPatiently(() => import('./x.component'))`.
 * Without a network it tries until there is one. Fails when the server has no such file any more, as after an update.
 */
export async function loadPatiently<T>(load: () => Promise<T>): Promise<T> {
  let wasServerThere = false;
  for (let tries = 0; ; tries++) {
    try {
      return await load();
    } catch (error) {
      if (!isLoadingError(error) || wasServerThere) throw error;
    }
    // It may have come back just now: only the next try tells whether it still has the file.
    wasServerThere = tries > 0 && (await isServerThere());
    if (!wasServerThere) await pause(PAUSES[tries] ?? PAUSES[PAUSES.length - 1]);
  }
}

export function isServerThere(): Promise<boolean> {
  return fetch(document.baseURI, { method: 'HEAD', cache: 'no-store', signal: AbortSignal.timeout(PATIENCE) }).then(
    ({ ok, status }) => ok || status === 405 || status === 501, // some refuse such questions
    () => false,
  );
}

/** Before the page leaves for another one: without a network the browser's own error would stay in its place. */
export async function untilServerThere(): Promise<void> {
  for (let tries = 0; !(await isServerThere()); tries++) await pause(PAUSES[tries] ?? PAUSES[PAUSES.length - 1]);
}

/** Ends at once when the device has a network again. */
function pause(seconds: number): Promise<void> {
  return new Promise((resolve) => {
    const end = () => {
      clearTimeout(timeout);
      window.removeEventListener('online', end);
      resolve();
    };
    const timeout = setTimeout(end, seconds * 1000);
    window.addEventListener('online', end);
  });
}
