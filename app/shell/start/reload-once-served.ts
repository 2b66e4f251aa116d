import { isServerThere } from '../../core/platform/load-patiently';

/** Milliseconds between two questions whether the server is back. */
const PAUSE = 20_000;

/**
 * For failures of the start, where nobody may be there to press a button. The page is loaded anew only when its server
 * answers: without one, the browser's own error page would stay for good. The returned function ends the waiting.
 */
export function reloadOnceServed(reload = () => location.reload()): () => void {
  const timer = setInterval(() => void isServerThere().then((isThere) => isThere && reload()), PAUSE);
  return () => clearInterval(timer);
}
