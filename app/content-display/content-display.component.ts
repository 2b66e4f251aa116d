import { NgComponentOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  Injector,
  NgZone,
  type OnChanges,
  type SimpleChanges,
  type Type,
  computed,
  forwardRef,
  inject,
  input,
  linkedSignal,
  output,
  runInInjectionContext,
  signal,
} from '@angular/core';
import { NEVER, type Observable, type Subscription, delay } from 'rxjs';
import { loadPatiently } from '../core/platform/load-patiently';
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
import type { AudioStatus } from '../model/options/audio-status';
import { SecureSrcDirective } from '../shell/pictures/secure-src.directive';
import { FramedPictureComponent } from './boxes/framed-picture.component';
import type { CellDisplay, CellSteps } from './cell-kinds/cell-display';
import type { CellContentsComponent } from './cell-contents.component';
import { DisplayState, type ShownDisplay } from './display-state';
import type { PagePlayback } from './page-playback';
import { type FittedPage, TextFitting } from './text-fitting';
import { toVisibleCells } from './visible-cells';

/**
 * Shows one page of a panel. It is also the face of every tile, so that a board may hold hundreds: whatever only a page
 * needs is loaded and made when a page needs it.
 */
@Component({
  selector: 'frontend-content-display',
  imports: [FramedPictureComponent, NgComponentOutlet, SecureSrcDirective],
  templateUrl: './content-display.component.html',
  styleUrl: './content-display.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [{ provide: DisplayState, useExisting: forwardRef(() => ContentDisplayComponent) }],
  host: {
    '[style.grid-template-columns]': 'page()?.layoutContent?.columnTemplate',
    '[style.grid-template-rows]': 'page()?.layoutContent?.rowTemplate',
    '[class.tiny]': 'tinyMode()',
    '[inert]': 'disablePointerEvents()',
    '(contextmenu)': 'keepMenuAway($event)',
  },
})
export class ContentDisplayComponent implements OnChanges, FittedPage, DisplayState {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly textFitting = inject(TextFitting);
  private readonly zone = inject(NgZone);

  /** A new page replaces the shown one; without a page the last one stays. */
  readonly contentDescriptor = input<PanelContentDescriptor>();
  readonly panelId = input<number>();
  readonly panelSettings = input<PanelSettings>();
  /** Commands from `playback-command.ts`. */
  readonly contentController$ = input<Observable<string>>();
  readonly isInteractable = input(true);
  /** A new page starts playing by itself. */
  readonly playbackEnabled = input(true);
  readonly showBoxedContents = input(true);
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

  readonly multipleChoiceData = input<MultipleChoiceGuessData>();
  readonly orderingTaskData = input<OrderingGuessData>();
  readonly categoryAssignmentTaskData = input<CategoryAssignmentGuessData>();
  readonly spotTheErrorsTaskData = input<SpotTheErrorsGuessData>();
  readonly labelingTaskData = input<LabelingGuessData>();
  readonly h5pData = input<H5pGuessData>();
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
  readonly finsishListEntry = output<true>();
  readonly isInTextbox = output<boolean>();
  readonly saveH5pContentStateOut = output<true>();
  readonly finishH5pQuestionSetStateOut = output<true>();

  readonly page = linkedSignal<PanelContentDescriptor | undefined, PanelContentDescriptor | undefined>({
    source: this.contentDescriptor,
    computation: (page, shown) => page ?? shown?.value,
  });
  readonly cells = computed(() => toVisibleCells(this.page(), this.showBoxedContents()));
  protected readonly hasTexts = computed(() => this.cells().some(({ texts }) => texts.length > 0));

  /** Shows what is neither picture nor text; loaded when a page first holds such a thing. */
  protected readonly cellContents = signal<Type<CellContentsComponent> | null>(null);
  readonly playback = signal<PagePlayback | undefined>(undefined);
  readonly displays = signal<readonly ShownDisplay[]>([]);
  /** The cell whose video covers the page. */
  protected readonly fullscreenContent = linkedSignal<PanelContentDescriptor | undefined, CompositionContent | undefined>({
    source: this.page,
    computation: () => undefined,
  });

  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);
  private resizing?: Subscription;
  private wantsPlayback = false;

  constructor() {
    this.destroyRef.onDestroy(() => {
      this.resizing?.unsubscribe();
      this.textFitting.forget(this.element);
    });
  }

  /** Nobody listens any more. */
  get isClosed(): boolean {
    return this.destroyRef.destroyed;
  }

  ngOnChanges(changes: SimpleChanges<ContentDisplayComponent>): void {
    if (changes.resizeText$) this.followResizing();
    this.fitTexts();
    if (!this.cellContents() && this.cells().some(({ hasFurtherContents }) => hasFurtherContents)) {
      void loadPatiently(() => import('./cell-contents.component')).then((m) => this.cellContents.set(m.CellContentsComponent));
    }
    if (this.isPanelContent()) return;
    const page = changes.contentDescriptor && this.contentDescriptor();
    if (!this.wantsPlayback) void this.loadPlayback();
    else if (page) this.playback()?.showPage(page, this.playbackEnabled());
  }

  /** Offers the step forward to the page's surveys, one after the other; says whether one took it. */
  next(): boolean {
    return this.steps.some((steps) => steps.next());
  }

  /** The same backwards, from the last survey to the first. */
  previous(): boolean {
    return this.steps.reverse().some((steps) => steps.previous());
  }

  get hasPrevious(): boolean {
    return this.steps.some((steps) => steps.hasPrevious);
  }

  /** A survey's question must be answered first. */
  get shouldBlockNext(): boolean {
    return this.steps.some((steps) => steps.shouldBlockNext);
  }

  /** Question of the page's first survey, counted from 0. */
  get currentIndex(): number {
    return this.steps[0]?.currentIndex ?? 0;
  }

  /** Lets widgets say what they show. */
  speak(): void {
    const displays = this.cells().flatMap(({ content }) => this.displaysIn(content));
    void this.playback()?.speak(displays);
  }

  displaysIn(content: CompositionContent): CellDisplay[] {
    return this.displays()
      .filter((shown) => shown.content === content)
      .map(({ display }) => display);
  }

  /** How large this text is to be against the normal size. */
  textScale(ownScale: number): number {
    return (this.useFontSizeSliderScaleIfPossible() && this.fontSizeSliderScale()) || ownScale;
  }

  /** Texts keep theirs: people copy and paste. */
  protected keepMenuAway(event: Event): void {
    if (!(event.target instanceof HTMLTextAreaElement)) event.preventDefault();
  }

  setInTextbox(isInTextbox: boolean): void {
    if (!this.isClosed) this.isInTextbox.emit(isInTextbox);
  }

  showFullscreen(content: CompositionContent, isFullscreen: boolean): void {
    this.fullscreenContent.set(isFullscreen ? content : undefined);
    if (!this.isClosed) this.isFullscreen.emit(isFullscreen);
  }

  /** Those of the page's displays that show one question after the other, in the order of their cells. */
  private get steps(): CellSteps[] {
    return this.cells().flatMap(({ content }) => this.displaysIn(content).flatMap(({ steps }) => steps ?? []));
  }

  private async loadPlayback(): Promise<void> {
    this.wantsPlayback = true;
    const { PagePlayback } = await loadPatiently(() => import('./page-playback'));
    if (this.isClosed) return;
    const playback = runInInjectionContext(this.injector, () => new PagePlayback(this));
    const page = this.page();
    if (page) playback.showPage(page, this.playbackEnabled());
    this.playback.set(playback);
  }

  private fitTexts(): void {
    if (this.hasTexts()) this.textFitting.request(this.element, this);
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
