/** Where a dialog opens, in pixels from the window's upper left corner. */
export interface DialogPosition {
  left: number;
  top: number;
}

/** Places a dialog of the kit; small windows show it whole, too. Lengths are CSS lengths, the width pixels. */
export function placedAt(left: string, top: string, width: number): Record<string, string> {
  return {
    position: 'fixed',
    left: `clamp(0px, ${left}, 100vw - ${width}px)`,
    top: `clamp(0px, ${top}, 50vh)`,
    width: `${width}px`,
    margin: '0',
  };
}
