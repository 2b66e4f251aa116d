import type Konva from 'konva';

/** One area of the page on the drawing canvas. */
export class CanvasArea {
  constructor(
    /** Clips what lies in the area. */
    readonly areaGroup: Konva.Group,
    readonly areaWithBorder: Konva.Rect,
    readonly staticContents: Konva.Group,
    readonly dynamicContents: Konva.Group,
    /** Index of the layout cell. */
    readonly cellIndex: number,
  ) {}
}

/** What an editor keeps for its drawing canvas. */
export class CanvasEditorState {
  /** Next colour of the region palette. */
  colorIndex = 0;

  constructor(
    public stage: Konva.Stage,
    public layer: Konva.Layer,
    /** In the order of the layout cells. */
    public areas: CanvasArea[],
    /** Handles around what is selected. */
    public transformer?: Konva.Transformer,
  ) {}
}
