import { Injectable } from '@angular/core';
import type { BoxLocation } from '../../model/contents/box-location';
import type { Size } from '../../model/size';

/** How large a labelling task's picture can be when the labels that stick out of it need room, too. */
@Injectable({ providedIn: 'root' })
export class LabelingPictureGeometry {
  calcFittingPictureSize(available: Size, picture: Size, locations: readonly BoxLocation[]): Size {
    const scaled = this.getScaledPictureSize(available, picture);
    return scale(scaled, fittingFactor(available, this.getSizeOfPictureWithLabels(scaled, locations)));
  }

  /** The picture's proportions are kept. */
  getScaledPictureSize(available: Size, picture: Size): Size {
    return scale(picture, fittingFactor(available, picture));
  }

  /** The picture stays in the middle, so both sides get the margin that one of them needs. */
  getSizeOfPictureWithLabels(picture: Size, locations: readonly BoxLocation[]): Size {
    const rectangles = locations.map((location) => this.getLabelPositionInPicture(location, picture));
    const { xDistance, yDistance } = this.getLongestDistancesOutOfPicture(rectangles, picture);
    return { width: picture.width + 2 * xDistance, height: picture.height + 2 * yDistance };
  }

  /** From percent of the picture to pixels. */
  getLabelPositionInPicture({ x, y, width, height }: BoxLocation, picture: Size): BoxLocation {
    return {
      x: (x / 100) * picture.width,
      y: (y / 100) * picture.height,
      width: (width / 100) * picture.width,
      height: (height / 100) * picture.height,
    };
  }

  /** Takes and gives pixels. */
  getLongestDistancesOutOfPicture(rectangles: readonly BoxLocation[], picture: Size): { xDistance: number; yDistance: number } {
    return {
      xDistance: Math.max(0, ...rectangles.map(({ x, width }) => overhang(x, width, picture.width))),
      yDistance: Math.max(0, ...rectangles.map(({ y, height }) => overhang(y, height, picture.height))),
    };
  }
}

/** What begins before the picture is measured on that side only. */
function overhang(start: number, length: number, limit: number): number {
  return start < 0 ? -start : start + length - limit;
}

function fittingFactor(available: Size, size: Size): number {
  return Math.min(available.width / size.width, available.height / size.height);
}

function scale({ width, height }: Size, factor: number): Size {
  return { width: width * factor, height: height * factor };
}
