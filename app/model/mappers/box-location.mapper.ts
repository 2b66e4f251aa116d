import { BoxLocation } from '../contents/box-location';
import { type Incomplete, given } from './reading';
import type { LocationRecord } from './records/boxed-content.record';

/** Where new boxes lie; also where one appears whose place is unknown, so that somebody can move it. */
const newBox: LocationRecord = { x: 30, y: 30, width: 50, height: 50 };

/** A box that was drawn from right to left or upwards gets a size that isn't negative. */
export function normalizeBoxLocation({ x, y, width, height }: LocationRecord): BoxLocation {
  return new BoxLocation(width < 0 ? x + width : x, height < 0 ? y + height : y, Math.abs(width), Math.abs(height));
}

export function fromLocationDto(record: Incomplete<LocationRecord> | null | undefined): BoxLocation {
  const { x, y, width, height } = given(record, newBox, 'place of a box');
  return new BoxLocation(x ?? newBox.x, y ?? newBox.y, width ?? newBox.width, height ?? newBox.height);
}

export function fromDrawnLocationDto(record: Incomplete<LocationRecord> | null | undefined): BoxLocation {
  return normalizeBoxLocation(fromLocationDto(record));
}

export function toLocationRequest({ x, y, width, height }: BoxLocation): LocationRecord {
  return { x, y, width, height };
}
