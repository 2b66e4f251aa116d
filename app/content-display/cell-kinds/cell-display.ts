import type { Signal } from '@angular/core';
import type { TtsRequest } from '../../core/media/sound/tts.service';

/** What a page may ask of a display in one of its cells. A display has those of it that it needs. */
export interface CellDisplay {
  /** For displays that show one question after another: they take the page's steps until there is no further question. */
  readonly steps?: CellSteps;
  /** What it asks is still on its way: nobody has seen the question yet. */
  readonly isLoading?: Signal<boolean>;
  /** What it asks can't be answered just now. */
  readonly isLocked?: Signal<boolean>;
  /** Somebody is in the middle of something: the page neither turns by itself nor takes the keys. Text fields see to it themselves. */
  readonly isInUse?: Signal<boolean>;
  /**
   * What the display has to say. The page speaks the texts of all its displays one after the other, and the same words only
   * once: when somebody presses its play button, or after the cell's other contents where it plays those by itself.
   */
  speech?(): Promise<readonly TtsRequest[]>;
  /** Somebody wants to go on, but his answer is missing: shows where it goes. */
  remind?(): void;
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
