/** Shows by the mouse pointer that something is under way, until the returned function is called. */
export function showWaitCursor({ body }: Document): () => void {
  body.classList.add('waiting');
  return () => body.classList.remove('waiting');
}
