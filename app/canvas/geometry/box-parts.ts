import { audioIconOffset } from '../../model/boxed-contents/box-frame';
import type { AudioIconPosition } from '../../model/boxed-contents/boxed-content-style';
import type { Size } from '../../model/size';
import type { Rectangle } from './areas';
import type { Edge } from './snapping';

/** Pixels between the edge of a box and what lies in it. */
const MARGIN = 4;
/** Of a box, in each direction. */
const LEAST_SEEN = 20;
const LARGEST_ICON = 50;
const LARGEST_SOUND_ICON = 40;
const LARGEST_SPEAKER = 28;
const LABEL = { width: 24, height: 24, padding: 12, perCharacter: 8, fontSize: 14, smallest: 12 };

/** In pixels. */
export interface Movement {
  x: number;
  y: number;
}

type Corner = 'top-left' | 'top-right' | 'bottom-left' | 'bottom-right';

/** Where the number goes so that it keeps clear of the loudspeaker. */
const oppositeCorners: Record<AudioIconPosition, Corner> = {
  'top-left': 'bottom-right',
  'top-center': 'bottom-left',
  'top-right': 'bottom-left',
  'center-left': 'top-right',
  center: 'top-left',
  'center-right': 'top-left',
  'bottom-left': 'top-right',
  'bottom-center': 'top-left',
  'bottom-right': 'top-left',
};

/** The icon that says what kind of box it is. */
export function iconIn(box: Rectangle): Rectangle {
  const size = Math.min(box.width, box.height, LARGEST_ICON);
  return { x: box.x + (box.width - size) / 2, y: box.y + (box.height - size) / 2, width: size, height: size };
}

/** The same in a box with a loudspeaker, which may need the middle for itself. */
export function soundIconIn(box: Rectangle, speaker: AudioIconPosition | undefined): Rectangle {
  const { width, height } = box;
  if (speaker !== 'center') return squareAt('center', box, Math.min(LARGEST_SOUND_ICON, 0.4 * width, 0.4 * height));
  const beside = (width - speakerSize(box)) / 2 - MARGIN;
  return squareAt('bottom-left', box, Math.min(LARGEST_SOUND_ICON, beside, height - LABEL.height - 3 * MARGIN));
}

export function speakerIn(box: Rectangle, position: AudioIconPosition): Rectangle {
  return squareAt(position, box, speakerSize(box));
}

export interface LabelPlace extends Rectangle {
  fontSize: number;
}

/**
 * The number that says when a box is played. Nothing where the box is too small for it.
 * @param speaker the place of a loudspeaker that is seen
 */
export function orderLabelIn(box: Rectangle, text: string, speaker: AudioIconPosition | undefined): LabelPlace | undefined {
  const wanted = Math.max(LABEL.width, LABEL.padding + LABEL.perCharacter * text.length);
  const width = Math.min(wanted, box.width - 2 * MARGIN);
  const height = Math.min(LABEL.height, box.height - 2 * MARGIN);
  if (Math.min(width, height) < LABEL.smallest) return undefined;
  const [vertical, horizontal] = (speaker ? oppositeCorners[speaker] : 'top-left').split('-');
  return {
    x: box.x + (horizontal === 'right' ? box.width - width - MARGIN : MARGIN),
    y: box.y + (vertical === 'bottom' ? box.height - height - MARGIN : MARGIN),
    width,
    height,
    fontSize: Math.min(LABEL.fontSize, 0.6 * height),
  };
}

/** The part of its picture that can be seen, with room for the border. Participants wouldn't see the rest of a box. */
export function placeOnPicture(picture: Rectangle, area: Size, border: number): Rectangle {
  const [x, y] = [Math.max(0, picture.x) - border / 2, Math.max(0, picture.y) - border / 2];
  const [right, bottom] = [Math.min(area.width, picture.x + picture.width), Math.min(area.height, picture.y + picture.height)];
  return { x, y, width: right + border / 2 - x, height: bottom + border / 2 - y };
}

/** A box that is larger than its place, as on a picture that is cut off, fills it wherever it is moved. */
export function movedWithin(box: Rectangle, place: Rectangle): Rectangle {
  const keep = (start: number, length: number, first: number, room: number) => {
    const last = first + room - length;
    return Math.max(Math.min(first, last), Math.min(start, Math.max(first, last)));
  };
  return { ...box, x: keep(box.x, box.width, place.x, place.width), y: keep(box.y, box.height, place.y, place.height) };
}

/**
 * A box that somebody has made too large, made smaller again.
 * @param moved the edges at which he pulled; else the right one and the lower one
 */
export function resizedWithin(box: Rectangle, place: Rectangle, moved: readonly Edge[], isProportional: boolean): Rectangle {
  const right = box.x + box.width;
  const bottom = box.y + box.height;
  // Beside its place there is no room at all: a box that lies there keeps its size until it is moved.
  const part = (room: number, length: number) => (room > 0 ? Math.min(1, room / length) : 1);
  const across = part(moved.includes('left') ? right - place.x : place.x + place.width - box.x, box.width);
  const down = part(moved.includes('top') ? bottom - place.y : place.y + place.height - box.y, box.height);
  const width = box.width * (isProportional ? Math.min(across, down) : across);
  const height = box.height * (isProportional ? Math.min(across, down) : down);
  return { x: moved.includes('left') ? right - width : box.x, y: moved.includes('top') ? bottom - height : box.y, width, height };
}

/** The upper left corner stays. */
export function resizedBy(box: Rectangle, { x, y }: Movement): Rectangle {
  return { ...box, width: Math.max(LEAST_SEEN, box.width + x), height: Math.max(LEAST_SEEN, box.height + y) };
}

/**
 * A box that must keep its proportions, after somebody has pulled at its edges. The side that has changed more stays, and so
 * do the edges that he didn't touch.
 */
export function inProportion(now: Rectangle, before: Size, moved: readonly Edge[]): Rectangle {
  const ratio = before.width / before.height;
  if (!Number.isFinite(ratio) || !ratio) return now;
  const isWidthKept = Math.abs(now.width - before.width) > Math.abs(now.height - before.height);
  const width = isWidthKept ? now.width : now.height * ratio;
  const height = isWidthKept ? now.width / ratio : now.height;
  return {
    x: moved.includes('left') ? now.x + now.width - width : now.x,
    y: moved.includes('top') ? now.y + now.height - height : now.y,
    width,
    height,
  };
}

function speakerSize({ width, height }: Size): number {
  return Math.max(0, Math.min(LARGEST_SPEAKER, width - MARGIN, height - MARGIN));
}

function squareAt(position: AudioIconPosition, box: Rectangle, size: number): Rectangle {
  const side = Math.max(0, size);
  const { x, y } = audioIconOffset(position, box.width, box.height, side, MARGIN);
  return { x: box.x + x, y: box.y + y, width: side, height: side };
}
