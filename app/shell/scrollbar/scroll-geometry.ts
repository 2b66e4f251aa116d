/** Heights in pixels of the content, of the part of it that is seen, and of the track. */
export interface ScrollGeometry {
  content: number;
  visible: number;
  track: number;
}

const MIN_THUMB = 30;

export function thumbHeight({ content, visible, track }: ScrollGeometry): number {
  return Math.max((visible / content) * track, MIN_THUMB);
}

/** Pixels of content that one pixel of the thumb's way stands for. */
function contentPerThumbPixel(geometry: ScrollGeometry): number {
  return (geometry.content - geometry.visible) / (geometry.track - thumbHeight(geometry));
}

export function thumbTop(geometry: ScrollGeometry, scrollOffset: number): number {
  return scrollOffset / contentPerThumbPixel(geometry);
}

/** Where the content stands after the thumb was moved by `distance`. */
export function draggedOffset(geometry: ScrollGeometry, startOffset: number, distance: number): number {
  return startOffset + distance * contentPerThumbPixel(geometry);
}

/** Where the content has to stand so that the thumb's middle lies at `position`, measured from the track's top. */
export function clickedOffset(geometry: ScrollGeometry, position: number): number {
  return (position - thumbHeight(geometry) / 2) * contentPerThumbPixel(geometry);
}
