import type { Movement } from '../geometry/box-parts';

const directions: Record<string, Movement> = {
  ArrowUp: { x: 0, y: -1 },
  ArrowRight: { x: 1, y: 0 },
  ArrowDown: { x: 0, y: 1 },
  ArrowLeft: { x: -1, y: 0 },
};

/** By how much an arrow key moves something. Nothing for other keys, and where somebody writes. */
export function getArrowKeyMovement({ key, shiftKey, target }: KeyboardEvent): Movement | undefined {
  const direction = directions[key];
  if (!direction || isTextEditingTarget(target)) return undefined;
  const step = shiftKey ? 10 : 1;
  return { x: direction.x * step, y: direction.y * step };
}

function isTextEditingTarget(target: EventTarget | null): boolean {
  return target instanceof HTMLElement && (target.isContentEditable || ['INPUT', 'TEXTAREA', 'SELECT'].includes(target.tagName));
}
