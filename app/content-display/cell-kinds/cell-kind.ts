import type { InputSignalWithTransform, OutputEmitterRef, Type } from '@angular/core';
import type { CompositionContent } from '../../model/contents/composition-content';
import type { DisplayState } from '../display-state';

/**
 * A kind of content that has a display of its own in a page cell: a task, a survey, a list, a widget.
 *
 * A new kind is a folder with two things: a display, which knows nothing but its own inputs and outputs and can be shown
 * anywhere, and a `CellKind` that connects it to the page. The kind's line in `cell-kinds.ts` makes it known; the content
 * display itself needs no change. What pages may ask of a display is in `CellDisplay`.
 */
export interface CellKind<Display extends object = object> {
  isIn(content: CompositionContent): boolean;
  /** Loads the display: `() => import('./x.component').then((m) => m.XComponent)`. Pages without this kind never do. */
  load(): Promise<Type<Display>>;
  /**
   * What the display is given, anew whenever a signal that is read here changes. Without it the cell stays empty, as for a
   * task on a tile, where nobody's answers are kept.
   *
   * @param cell the element of the whole cell
   */
  inputs(content: CompositionContent, page: DisplayState, cell: Element): InputsOf<Display> | undefined;
  /** Who hears of it when something happens in the display. */
  outputs?(page: DisplayState): OutputsOf<Display>;
}

type InputsOf<Display> = {
  [
    Name in keyof Display as Display[Name] extends InputSignalWithTransform<infer _, infer _> ? Name : never
  ]?: Display[Name] extends InputSignalWithTransform<infer _, infer Value> ? Value : never;
};

type OutputsOf<Display> = {
  [Name in keyof Display as Display[Name] extends OutputEmitterRef<infer _> ? Name : never]?: Display[Name] extends OutputEmitterRef<
    infer Value
  >
    ? (value: Value) => void
    : never;
};
