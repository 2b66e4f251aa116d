import type { InputSignal, Type } from '@angular/core';
import type { CompositionContent } from '../../model/contents/composition-content';

/**
 * A kind of content that has a display of its own in a page cell: a task, a survey, a list, a widget.
 *
 * A new kind is a folder with two things: a component that implements `CellDisplay`, and a `CellKind` that names it.
 * The kind's line in `cell-kinds.ts` makes it known; the content display itself needs no change.
 */
export interface CellKind {
  isIn(content: CompositionContent): boolean;
  /** Loads the display: `() => import('./x.component').then((m) => m.XComponent)`. Pages without this kind never do. */
  load(): Promise<Type<CellDisplay>>;
}

/**
 * Fills the cell. What else it needs of the page it asks `inject(ContentDisplayComponent)` for: the panel's settings, the
 * participant's record of this page, the outputs through which the page hears of it.
 *
 * Those records change in place. Whoever changes one outside the display reports it to `TaskRecordChanges`.
 */
export interface CellDisplay {
  /** Everything that the cell holds. */
  readonly content: InputSignal<CompositionContent>;
  /** For displays that show one question after another: they take the page's steps until there is no further question. */
  readonly steps?: CellSteps;
  /** Speaks what the display has to say. Pages that play by themselves ask for it after the cell's other contents. */
  speak?(): Promise<void>;
}

export interface CellSteps {
  /** Whether the display took the step; else the page itself moves on. */
  next(): boolean;
  previous(): boolean;
  readonly hasPrevious: boolean;
  /** The question must be answered first. */
  readonly shouldBlockNext: boolean;
  /** Counted from 0. */
  readonly currentIndex: number;
}
