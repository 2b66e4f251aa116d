import type Konva from 'konva';

/** Has a shape follow what happens elsewhere on the canvas, for as long as there is the shape. */
export function follow(shape: Konva.Node, source: Konva.Node, event: string, handler: () => void): void {
  source.on(event, handler);
  shape.on('destroy', () => source.off(event, handler));
}
