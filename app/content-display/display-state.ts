import type { OutputEmitterRef, Signal, WritableSignal } from '@angular/core';
import type { Observable } from 'rxjs';
import type {
  CategoryAssignmentGuessData,
  H5pGuessData,
  LabelingGuessData,
  MultipleChoiceGuessData,
  OrderingGuessData,
  PageInteractionRequest,
  Point,
  SpotTheErrorsGuessData,
} from '../core/resources/tasks/guess-data';
import type { PanelContentDescriptor } from '../model/board/panel-content-descriptor';
import type { PanelSettings } from '../model/board/panel-settings';
import type { CompositionContent } from '../model/contents/composition-content';
import type { CellDisplay } from './cell-kinds/cell-display';
import type { PagePlayback } from './page-playback';

/** What everything in a page's cells knows of the page, and tells it. Provided by whoever shows pages. */
export abstract class DisplayState {
  abstract readonly page: Signal<PanelContentDescriptor | undefined>;
  abstract readonly panelId: Signal<number | undefined>;
  abstract readonly panelSettings: Signal<PanelSettings | undefined>;
  /** The page is the face of a tile: it neither speaks nor scrolls. */
  abstract readonly isPanelContent: Signal<boolean>;
  /** Videos and PDFs can be used. */
  abstract readonly isInteractable: Signal<boolean>;
  abstract readonly showBoxedContents: Signal<boolean>;
  abstract readonly roundedPictures: Signal<boolean>;

  /** The participant's records of this page, absent on tiles. The displays of the tasks change them in place. */
  abstract readonly multipleChoiceData: Signal<MultipleChoiceGuessData | undefined>;
  abstract readonly orderingTaskData: Signal<OrderingGuessData | undefined>;
  abstract readonly categoryAssignmentTaskData: Signal<CategoryAssignmentGuessData | undefined>;
  abstract readonly spotTheErrorsTaskData: Signal<SpotTheErrorsGuessData | undefined>;
  abstract readonly labelingTaskData: Signal<LabelingGuessData | undefined>;
  abstract readonly h5pData: Signal<H5pGuessData | undefined>;
  /** Ticked checkboxes and filled-in boxes; changed in place, too. */
  abstract readonly pageInteractionData: Signal<PageInteractionRequest | undefined>;

  abstract readonly saveH5pContentState: Signal<Observable<unknown>>;
  abstract readonly finishH5pQuestionSetState: Signal<Observable<unknown>>;
  abstract readonly h5pLoaded: OutputEmitterRef<void>;
  abstract readonly spotTheErrorsTaskGuess: OutputEmitterRef<Point>;
  /** Somebody has signed in to or out of a list, and has read so. */
  abstract readonly finsishListEntry: OutputEmitterRef<true>;

  /** Absent on tiles, which play nothing, and until it has loaded. */
  abstract readonly playback: Signal<PagePlayback | undefined>;
  /** What tasks, surveys, lists and widgets show in the page's cells. */
  abstract readonly displays: WritableSignal<readonly ShownDisplay[]>;

  /** Somebody has begun, or ended, to write on the page or to use something on it that needs the keys. */
  abstract setInTextbox(isInTextbox: boolean): void;
  /** The content's video covers the page, or no longer does. */
  abstract showFullscreen(content: CompositionContent, isFullscreen: boolean): void;
}

export interface ShownDisplay {
  /** What the display's cell holds. */
  content: CompositionContent;
  display: CellDisplay;
}
