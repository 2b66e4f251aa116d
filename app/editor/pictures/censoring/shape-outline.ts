import type Konva from 'konva';
import type { Area } from '../../../core/media/pictures/crop-area';

/** A shape that covers a part of the picture. */
export type Cover = Konva.Rect | Konva.Ellipse;

/** The box around a shape, turned about its upper left corner. */
export interface Outline extends Area {
  /** Degrees, clockwise. */
  rotation: number;
}

export function isEllipse(cover: Cover): cover is Konva.Ellipse {
  return cover.getClassName() === 'Ellipse';
}

/** As it is seen: hands resize a shape by its scale. */
export function outlineOf(cover: Cover): Outline {
  const width = cover.width() * cover.scaleX();
  const height = cover.height() * cover.scaleY();
  const rotation = cover.rotation();
  const corner = isEllipse(cover) ? pointFrom(cover.position(), -width / 2, -height / 2, rotation) : cover.position();
  return { ...corner, width, height, rotation };
}

/** What makes an ellipse fill an outline. */
export function ellipseIn(outline: Outline): Konva.EllipseConfig {
  const [radiusX, radiusY] = [outline.width / 2, outline.height / 2];
  return { ...pointFrom(outline, radiusX, radiusY, outline.rotation), radiusX, radiusY, rotation: outline.rotation };
}

/** Adds what the shape covers to the path. All run in the same direction, or those that overlap would leave a hole. */
export function traceCover(context: Konva.Context, cover: Cover): void {
  const outline = outlineOf(cover);
  const { width, height, rotation } = outline;
  if (isEllipse(cover)) {
    const { x, y } = cover.position();
    const turn = radians(rotation);
    context.moveTo(x + (width / 2) * Math.cos(turn), y + (width / 2) * Math.sin(turn));
    context.ellipse(x, y, width / 2, height / 2, turn, 0, 2 * Math.PI);
  } else {
    const corners = [
      [0, 0],
      [width, 0],
      [width, height],
      [0, height],
    ].map(([right, down]) => pointFrom(outline, right, down, rotation));
    corners.forEach(({ x, y }, index) => (index ? context.lineTo(x, y) : context.moveTo(x, y)));
  }
  context.closePath();
}

/** Goes right and down on paper that has been turned. */
function pointFrom({ x, y }: { x: number; y: number }, right: number, down: number, rotation: number): { x: number; y: number } {
  const [sine, cosine] = [Math.sin(radians(rotation)), Math.cos(radians(rotation))];
  return { x: x + right * cosine - down * sine, y: y + right * sine + down * cosine };
}

function radians(degrees: number): number {
  return (degrees * Math.PI) / 180;
}
