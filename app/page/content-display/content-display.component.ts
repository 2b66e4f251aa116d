import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  NgZone,
  type OnChanges,
  type SimpleChanges,
  computed,
  inject,
  input,
  linkedSignal,
  output,
} from '@angular/core';
import { NEVER, type Observable, type Subscription, delay } from 'rxjs';
import type {
  CategoryAssignmentGuessData,
  H5pGuessData,
  LabelingGuessData,
  MultipleChoiceGuessData,
  OrderingGuessData,
  PageInteractionRequest,
  Point,
  SpotTheErrorsGuessData,
} from '../../core/tasks/guess-data';
import type { PanelContentDescriptor } from '../../model/board/panel-content-descriptor';
import type { PanelSettings } from '../../model/board/panel-settings';
import { AudioStatus } from '../../model/options/audio-status';
import { SecureSrcDirective } from '../../shell/pictures/secure-src.directive';
import { type FittedPage, TextFitting } from './text-fitting';
import { toVisibleCells } from './visible-cells';

/**
 * Shows one page of a panel. It is also the face of every tile, so that a board may hold hundreds: whatever only a page
 * needs is loaded and made when a page needs it.
 */
@Component({
  selector: 'frontend-content-display',
  imports: [SecureSrcDirective],
  templateUrl: './content-display.component.html',
  styleUrl: './content-display.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[style.grid-template-columns]': 'page()?.layoutContent?.columnTemplate',
    '[style.grid-template-rows]': 'page()?.layoutContent?.rowTemplate',
    '[class.tiny]': 'tinyMode()',
    '[class.untouchable]': 'disablePointerEvents()',
  },
})
export class ContentDisplayComponent implements OnChanges, FittedPage {
  /** What `contentController$` understands. */
  static readonly CMD_PLAY_ALL_BOXES = 'playAllBoxes';
  static readonly CMD_STOP = 'stop';
  static readonly CMD_PAUSE = 'pause';
  static readonly CMD_RESUME = 'resume';
  static readonly CMD_PLAY = 'play';

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly textFitting = inject(TextFitting);
  private readonly zone = inject(NgZone);

  /** A new page replaces the shown one; without a page the last one stays. */
  readonly contentDescriptor = input<PanelContentDescriptor>();
  readonly panelId = input<number>();
  readonly panelSettings = input<PanelSettings>();
  readonly contentController$ = input<Observable<string>>();
  /** Videos and PDFs can be used. */
  readonly isInteractable = input(true);
  /** A new page starts playing by itself. */
  readonly playbackEnabled = input(true);
  readonly showBoxedContents = input(true);
  /** The display is the face of a tile: it neither speaks nor scrolls. */
  readonly isPanelContent = input(false);
  readonly disablePointerEvents = input(false);
  /** Texts have no free space at their sides. */
  readonly tinyMode = input(false);
  readonly roundedPictures = input(false);
  /** Asks for the texts to be fitted anew. */
  readonly resizeText$ = input<Observable<unknown>>();
  readonly fontSizeSliderScale = input<number>();
  /** A set `fontSizeSliderScale` takes the place of the texts' own scales. */
  readonly useFontSizeSliderScaleIfPossible = input(true);

  /** The participant's records of this page. The displays of the tasks change them in place. */
  readonly multipleChoiceData = input<MultipleChoiceGuessData>();
  readonly orderingTaskData = input<OrderingGuessData>();
  readonly categoryAssignmentTaskData = input<CategoryAssignmentGuessData>();
  readonly spotTheErrorsTaskData = input<SpotTheErrorsGuessData>();
  readonly labelingTaskData = input<LabelingGuessData>();
  readonly h5pData = input<H5pGuessData>();
  /** Ticked checkboxes and filled-in boxes; changed in place, too. */
  readonly pageInteractionData = input<PageInteractionRequest>();

  readonly saveH5pContentState = input<Observable<unknown>>(NEVER);
  readonly finishH5pQuestionSetState = input<Observable<unknown>>(NEVER);
  /** Spoken before the page plays by itself, for people who need to hear where they are. */
  readonly preAudioText = input<string>();

  readonly playbackStatus = output<AudioStatus>();
  /** Somebody started a sound or video by touching it. */
  readonly userInteraction = output<void>();
  readonly isFullscreen = output<boolean>();
  readonly h5pLoaded = output<void>();
  readonly spotTheErrorsTaskGuess = output<Point>();
  /** Somebody has signed in to or out of a list, and has read so. */
  readonly finsishListEntry = output<true>();
  readonly isInTextbox = output<boolean>();
  readonly saveH5pContentStateOut = output<true>();
  readonly finishH5pQuestionSetStateOut = output<true>();

  protected readonly page = linkedSignal<PanelContentDescriptor | undefined, PanelContentDescriptor | undefined>({
    source: this.contentDescriptor,
    computation: (page, shown) => page ?? shown?.value,
  });
  readonly cells = computed(() => toVisibleCells(this.page()));

  private resizing?: Subscription;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.resizing?.unsubscribe();
      this.textFitting.forget(this.element);
    });
  }

  ngOnChanges(changes: SimpleChanges<ContentDisplayComponent>): void {
    if (changes.resizeText$) this.followResizing();
    this.fitTexts();
  }

  /** Offers the step forward to the page's surveys; says whether one took it. */
  next(): boolean {
    return false;
  }

  /** The same backwards. */
  previous(): boolean {
    return false;
  }

  get hasPrevious(): boolean {
    return false;
  }

  /** A survey's question must be answered first. */
  get shouldBlockNext(): boolean {
    return false;
  }

  /** Question of the page's first survey, counted from 0. */
  get currentIndex(): number {
    return 0;
  }

  /** How large this text is to be against the normal size. */
  textScale(ownScale: number): number {
    return (this.useFontSizeSliderScaleIfPossible() && this.fontSizeSliderScale()) || ownScale;
  }

  private fitTexts(): void {
    if (this.cells().some(({ texts }) => texts.length > 0)) this.textFitting.request(this.element, this);
  }

  private followResizing(): void {
    this.resizing?.unsubscribe();
    this.zone.runOutsideAngular(() => {
      this.resizing = this.resizeText$()
        ?.pipe(delay(50))
        .subscribe(() => this.fitTexts());
    });
  }
}
