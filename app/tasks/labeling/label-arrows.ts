import type { LabelArrow, LabelingLabel } from '../../model/tasks/labeling-task-content';
import type { Size } from '../../model/size';

/** An arrow from the middle of its label to its tip, ready to be drawn. */
export interface DrawnArrow {
  line: Record<string, string>;
  head: Record<string, string>;
  /** Of the head's drawing. */
  viewBox: string;
  /** The head's corners. */
  points: string;
  arrow: LabelArrow;
}

/** @param picture its size on the screen, since arrows keep their thickness whatever the picture's size */
export function drawArrow({ location: { x, y, width, height } }: LabelingLabel, arrow: LabelArrow, picture: Size): DrawnArrow {
  const { width: headSize, borderWidth, borderColor } = arrow.style;
  const centre = { x: x + width / 2, y: y + height / 2 };
  const tip = { x: (arrow.location.x * picture.width) / 100, y: (arrow.location.y * picture.height) / 100 };
  const dx = tip.x - (centre.x * picture.width) / 100;
  const dy = tip.y - (centre.y * picture.height) / 100;
  const angle = (Math.atan2(dy, dx) * 180) / Math.PI;
  const side = headSize + 2 * borderWidth;
  return {
    arrow,
    line: {
      left: `${centre.x}%`,
      top: `${centre.y}%`,
      width: `${Math.max(0, Math.hypot(dx, dy) - headSize)}px`,
      border: `${borderWidth / 2}px solid ${borderColor}`,
      transform: `rotate(${angle}deg) translateY(-50%)`,
    },
    head: {
      left: `${tip.x - side / 2}px`,
      top: `${tip.y}px`,
      width: `${side}px`,
      height: `${side}px`,
      transform: `rotate(${angle + 90}deg)`,
    },
    viewBox: `${-borderWidth} ${-borderWidth} ${side} ${side}`,
    points: `${headSize / 2},0 ${headSize},${headSize} 0,${headSize}`,
  };
}
