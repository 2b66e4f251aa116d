export interface Point {
  x: number;
  y: number;
}

export type SwipeDirection = 'horizontal' | 'vertical';

/** Part of the screen that both fingers must cross. */
const minSwipeDistanceFactor = 0.4;

/** Whether two fingers have swiped: each far enough, both the same way. */
export function swipeOf(starts: readonly Point[], ends: readonly Point[], screen: Point): SwipeDirection | undefined {
  const hasSwiped = (axis: 'x' | 'y') => {
    const travels = ends.map((end, finger) => end[axis] - starts[finger][axis]);
    const distance = minSwipeDistanceFactor * screen[axis];
    return travels.every((travel) => travel > distance) || travels.every((travel) => travel < -distance);
  };
  if (hasSwiped('x')) return 'horizontal';
  return hasSwiped('y') ? 'vertical' : undefined;
}
