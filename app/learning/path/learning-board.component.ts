import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  afterRenderEffect,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
  viewChildren,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { EMPTY, type Observable, Subject, takeUntil, tap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { PanelService } from '../../core/boards/panel.service';
import { ScreenShape } from '../../core/platform/browser/screen-shape';
import { Presses } from '../../core/platform/browser/presses';
import { TileSurroundings } from '../../grid/panel/tile-surroundings';
import { ArrivalSpeech } from '../../interaction/arrival-speech';
import { InteractionService } from '../../interaction/interaction.service';
import type { PanelColor } from '../../model/board/panel-color';
import { LoadStateComponent } from '../../shell/loading/load-state.component';
import { ScrollEdgesDirective } from '../../shell/scrollbar/scroll-edges.directive';
import { LearningPathPanelComponent } from '../tiles/learning-path-panel.component';
import { LearningTile } from '../tiles/learning-tile';
import { LearningUnitConditionOverlayComponent } from '../tiles/learning-unit-condition-overlay.component';
import { LearningUnitPanelComponent } from '../tiles/learning-unit-panel.component';
import type { BoardTile } from './board-tile';
import { PathKeys, pathBoard } from './path-keys';

/** The tiles of one level of a learning path, in the order in which they are to be done. */
@Component({
  selector: 'learningpath-board',
  imports: [
    LearningPathPanelComponent,
    LearningUnitConditionOverlayComponent,
    LearningUnitPanelComponent,
    LoadStateComponent,
    ScrollEdgesDirective,
  ],
  templateUrl: './learning-board.component.html',
  styleUrl: './learning-board.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LearningBoardComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly interactionService = inject(InteractionService);
  private readonly arrivalSpeech = inject(ArrivalSpeech);
  private readonly destroyRef = inject(DestroyRef);
  private readonly surroundings = inject(TileSurroundings);
  private readonly keys = inject(PathKeys);

  readonly tiles = input.required<readonly BoardTile[]>();
  readonly allocationColors = input.required<PanelColor>();
  /** Heard by people who can't see where they are. */
  readonly name = input.required<string>();
  /** Why there are no tiles. */
  readonly emptiness = input.required<string>();
  /** Somebody wants to open a locked tile: it may have been opened since the progress was read. */
  readonly refused = output<void>();
  /** The tile with which people go on; it is brought into view. */
  readonly nextId = input<number>();
  /** Shows what is behind a tile; gives `false` if nobody has got there. */
  readonly open = input.required<(tile: BoardTile) => Observable<unknown>>();

  private readonly shape = inject(ScreenShape);
  /** Phones that are held upright have room for two tiles side by side. */
  protected readonly columns = computed(() => (this.shape.isPhone() && this.shape.isPortrait() ? 2 : 3));
  private readonly selectedPanel = toSignal(this.interactionService.selectedPanel$);
  private readonly level = computed(() =>
    this.tiles()
      .map(({ id }) => id)
      .join(),
  );
  /** The tile that was touched last. */
  protected readonly openedId = signal<number | undefined>(undefined);
  private readonly shownTiles = viewChildren(LearningTile);
  private readLevel?: string;

  protected readonly opening = action((tile: BoardTile) => this.follow(tile), {
    failure: 'Diese Lerneinheit kann nicht geöffnet werden.',
  });

  /** Somebody has touched another tile: that one is to open. */
  private readonly otherTouch = new Subject<void>();

  constructor() {
    const presses = inject(Presses);
    // Keys must not open tiles that are gone.
    this.destroyRef.onDestroy(() => this.keys.leadNowhere());
    effect(() => {
      this.level();
      presses.screenHasChanged();
    });
    const panelService = inject(PanelService);
    // Before the tiles are there: each asks for its own panel.
    effect(() => {
      this.level();
      const panels = untracked(this.tiles).filter(({ referenceType }) => referenceType !== 'learningpath');
      panelService.readAhead(panels.map(({ referenceId }) => referenceId));
    });
    afterRenderEffect(() => {
      const tiles = this.shownTiles();
      const elements = tiles.flatMap((tile) => tile.button() ?? []);
      // A scan would begin anew with each tile that comes late.
      if (elements.length === tiles.length) untracked(() => this.lead(tiles, elements));
    });
    afterRenderEffect(() => {
      const nextId = this.nextId();
      if (nextId === undefined) return;
      this.element.querySelector(`[data-unit-id="${nextId}"]`)?.scrollIntoView({ behavior: 'smooth', block: 'start' });
    });
  }

  protected touch(tile: BoardTile): void {
    if (tile.id !== this.openedId() && !tile.openConditions?.length) this.otherTouch.next();
    this.opening.run(tile);
  }

  protected rowOf(index: number): number {
    return Math.floor(index / this.columns());
  }

  protected isReached(index: number): boolean {
    const selected = this.selectedPanel();
    return (
      !!selected && this.surroundings.isFocusShown() && selected.row === this.rowOf(index) && selected.column === index % this.columns()
    );
  }

  /** For people who go from tile to tile without touching them. */
  private lead(tiles: readonly LearningTile[], elements: readonly HTMLElement[]): void {
    const next = this.tiles().findIndex(({ id }) => id === this.nextId());
    const first = tiles.find((tile) => tile.row() * this.columns() + tile.column() === next) ?? tiles.at(0);
    this.keys.follow(tiles, elements, pathBoard, first);
    const level = this.level();
    if (this.readLevel === level) return;
    this.readLevel = level;
    const isThere = () => !this.destroyRef.destroyed && this.level() === level;
    const nameLevel = async () => (this.tiles().length ? this.name() : `${this.name()}. ${this.emptiness()}`);
    this.arrivalSpeech.tell(nameLevel, isThere).catch((error: unknown) => console.error(error));
  }

  private follow(tile: BoardTile): Observable<unknown> {
    if (tile.openConditions?.length) {
      this.refused.emit();
      this.continueScan();
      return EMPTY;
    }
    this.openedId.set(tile.id);
    // What comes next is read as these tiles were.
    if (this.interactionService.getIsScanning()) this.interactionService.stopGridScan(false);
    return this.open()(tile).pipe(
      takeUntil(this.otherTouch),
      tap({ next: (isThere) => isThere === false && this.continueScan(), error: () => this.continueScan() }),
    );
  }

  private continueScan(): void {
    if (this.interactionService.getIsScanning()) void this.interactionService.startGridScan();
  }
}
