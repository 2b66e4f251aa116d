/** The frame whose page has loaded. Browsers also report the empty page that a frame holds before it has an address. */
export function loadedFrame({ target }: Event): HTMLIFrameElement | undefined {
  const frame = target as HTMLIFrameElement;
  return frame.src ? frame : undefined;
}
