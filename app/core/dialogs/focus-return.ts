/**
 * Remembers what has the focus; the returned function gives it back. The kit's dialogs leave the focus nowhere when
 * they close, and who works with the keyboard would have to start again at the top of the page.
 */
export function rememberFocus(document: Document): () => void {
  const focused = document.activeElement;
  return () => {
    // Whoever took the focus meanwhile keeps it.
    const isFree = !document.activeElement || document.activeElement === document.body;
    if (isFree && focused instanceof HTMLElement && focused.isConnected) focused.focus();
  };
}
