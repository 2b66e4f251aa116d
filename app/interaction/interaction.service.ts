import { DOCUMENT, Injectable, NgZone, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  BehaviorSubject,
  EMPTY,
  type Observable,
  Subject,
  catchError,
  distinctUntilChanged,
  filter,
  firstValueFrom,
  fromEvent,
  map,
  merge,
  switchMap,
} from 'rxjs';
import { AccessibilityService } from '../core/session/accessibility/accessibility.service';
import { UserPresence } from '../core/session/activity/user-presence';
import { lazyInstance } from '../core/platform/lazy-instance';
import type { Grid } from '../model/board/grid';
import type { Panel } from '../model/board/panel';
import { InputCommand, commandForKey } from '../model/options/input-command';
import { GamepadService } from './gamepad.service';

/** Things that read keys themselves while they have the focus. */
export const keyReaders =
  'select, [contenteditable], dialog, [popover], [role=dialog], [role=menu], [role=menubar], [role=listbox], [role=slider], [role=tree]';

/** What is said of a tile, and where it stands. */
export type ReachablePanel = Pick<Panel, 'row' | 'column' | 'name' | 'panelContentDescriptors'> & {
  /** Id of a sound that is heard in place of the name; absent: that of the panel itself. */
  sound?: string;
};

/** What leading people over a board needs of it. */
export type ReachableBoard = Pick<Grid, 'id' | 'gridAccessibilitySettings'>;

/** What leading people over a board needs of its tiles. */
export interface ReachableTile {
  panel(): ReachablePanel;
  /** Both touch the tile and follow its target; they resolve when that is done. */
  onKeyboardClick(): Promise<void>;
  onMagicClick(): Promise<void>;
}

/**
 * Leads people over a board who can't touch its tiles: by keys, gamepad, gestures and scans. A scan reads one tile after
 * another until somebody chooses the one being read, and goes on over the next boards.
 *
 * Here is what every board asks for. How steps, scans and gestures work is loaded with the first of them.
 */
@Injectable({ providedIn: 'root' })
export class InteractionService {
  private readonly accessibilityService = inject(AccessibilityService);
  private readonly document = inject(DOCUMENT);
  private readonly zone = inject(NgZone);
  private readonly guide$ = lazyInstance(() => import('./board-guide').then((m) => m.BoardGuide));
  private readonly gestures$ = lazyInstance(() => import('./touch-gestures').then((m) => m.TouchGestures));

  /** The tiles by their elements on the page; the board screen keeps it. */
  panelMap: ReadonlyMap<Element, ReachableTile> = new Map();
  /** In reading order. */
  tiles: readonly ReachableTile[] = [];
  grid?: ReachableBoard;
  /** What a scan reads after the tiles, such as the way back; by their elements. */
  besides: ReadonlyMap<Element, ReachableTile> = new Map();
  /** The screen shows the board's rows as columns. */
  isTransposed = false;

  readonly selectedPanel$ = new BehaviorSubject<ReachablePanel | undefined>(undefined);
  /** Somebody wants to go back one level. */
  readonly moveBack$ = new Subject<void>();

  private readonly scanning$ = new BehaviorSubject(false);
  private readonly keyboardMode$ = new BehaviorSubject(false);
  private scan?: AbortController;
  /** Where a scan has come to its end. Absent as soon as somebody does anything but choose. */
  private endOfScan?: { panel: ReachablePanel | undefined };
  /** Of the tile that was chosen last, until its target is there. */
  private opening?: { tile?: ReachableTile; end: Promise<void> };

  constructor() {
    const userPresence = inject(UserPresence);
    // Who listens to a scan needn't touch anything.
    userPresence.watch(() => this.isReadingTiles);
    inject(GamepadService)
      .getNavigationInput$()
      .pipe(takeUntilDestroyed())
      .subscribe((command) => {
        userPresence.reportInput();
        this.accessibilityService.currentOverrideAccessibilitySettings = true;
        this.keyboardMode$.next(true);
        if (command !== InputCommand.ENTER) this.endOfScan = undefined;
      });
    this.zone.runOutsideAngular(() => {
      const on = (type: string) => fromEvent(this.document, type, { capture: true, passive: true });
      // Whoever presses a button by keys or a switch causes a click, too: one without a pointer's.
      const press$ = on('click').pipe(filter((click) => (click as MouseEvent).detail > 0));
      const touch$ = merge(press$, on('touchstart'));
      merge(on('keydown').pipe(map(() => true)), touch$.pipe(map(() => false)))
        .pipe(takeUntilDestroyed())
        .subscribe((isKeyboard) => this.keyboardMode$.next(isKeyboard));
      merge(on('keydown').pipe(filter((event) => commandForKey(event as KeyboardEvent) !== InputCommand.ENTER)), press$)
        .pipe(takeUntilDestroyed())
        .subscribe(() => (this.endOfScan = undefined));
      // Whoever touches the screen sees it.
      on('touchstart')
        .pipe(takeUntilDestroyed())
        .subscribe(() => (this.accessibilityService.currentOverrideAccessibilitySettings = false));
      on('focusin')
        .pipe(takeUntilDestroyed())
        .subscribe(({ target }) => this.followFocus(target as Element));
    });
    this.followAccessibility();
  }

  /** To be called when a board's tiles are on the page, and whenever they are others. */
  init(tiles: readonly ReachableTile[], grid: ReachableBoard): void {
    const isSame =
      grid.id === this.grid?.id && tiles.length === this.tiles.length && tiles.every((tile, index) => tile === this.tiles[index]);
    this.tiles = tiles;
    this.grid = grid;
    if (isSame) return;
    this.opening = undefined;
    this.stopGridScan(false);
    this.selectedPanel$.next(undefined);
  }

  /** The board is left: its tiles can't be reached any more. A scan goes on with the next board. */
  leave(): void {
    this.stopGridScan(false);
    this.selectedPanel$.next(undefined);
    this.panelMap = this.besides = new Map();
    this.isTransposed = false;
    this.tiles = [];
    this.grid = undefined;
  }

  get isKeyboardMode(): boolean {
    return this.keyboardMode$.value;
  }

  isKeyboardMode$() {
    return this.keyboardMode$.pipe(distinctUntilChanged());
  }

  /** Whether tiles are being read one after another, also while people are on their way from board to board. */
  isScanning() {
    return this.scanning$.asObservable();
  }

  getIsScanning(): boolean {
    return this.scanning$.value;
  }

  setIsScanning(isScanning: boolean): void {
    if (isScanning !== this.scanning$.value) this.scanning$.next(isScanning);
  }

  /** A tile is being read just now, or the next one is about to be. */
  get isReadingTiles(): boolean {
    return !!this.scan;
  }

  /** The tile that shows the selected panel. */
  get selectedTile(): ReachableTile | undefined {
    const selected = this.selectedPanel$.value;
    const isSelected = ({ row, column }: ReachablePanel) => row === selected?.row && column === selected.column;
    return [...this.tiles, ...this.besides.values()].find((tile) => isSelected(tile.panel()));
  }

  tileOf(element: Element | null): ReachableTile | undefined {
    return element ? (this.panelMap.get(element) ?? this.besides.get(element)) : undefined;
  }

  /** What stands on a tile belongs to it. */
  isOnTile(element: Element): boolean {
    return [...this.panelMap.keys()].some((tile) => tile.contains(element));
  }

  setSelectedPanel(tile: ReachableTile | undefined): void {
    this.selectedPanel$.next(tile?.panel());
  }

  /** Somebody is typing. */
  isKeyboardEventInNonNavigationTarget({ target }: Event): boolean {
    return target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement;
  }

  /** Text fields, buttons, menus and dialogs answer keys themselves, and so does the browser, as with Ctrl and "+". */
  isForOthers(event: KeyboardEvent, command: InputCommand): boolean {
    const { target, ctrlKey, altKey, metaKey } = event;
    if (ctrlKey || altKey || metaKey || this.isKeyboardEventInNonNavigationTarget(event)) return true;
    if (!(target instanceof Element)) return false;
    if (target.closest(keyReaders)) return true;
    const control = command === InputCommand.ENTER && target.closest('button, a, summary, [role=button]');
    return !!control && !this.tileOf(control);
  }

  handleKeyboardNavigation(event: KeyboardEvent): void {
    const command = commandForKey(event);
    if (command !== undefined && !this.isForOthers(event, command)) this.handleNavigation(command);
  }

  handleNavigation(command: InputCommand): void {
    // After an update its code may be gone: what then leads on is up to the error handler.
    this.zone.run(() => this.guide$.subscribe((guide) => guide.follow(command)));
  }

  /**
   * Reads all tiles, after the introduction. Resolves when the last one was read, or something else ended it.
   * @param first the tile to begin with, as far as it is there
   */
  async startGridScan(introduction?: string, first?: ReachableTile): Promise<void> {
    if (!this.grid) return;
    this.endOfScan = undefined;
    this.scan?.abort();
    const scan = (this.scan = new AbortController());
    this.setIsScanning(true);
    try {
      // Who has touched a tile meanwhile hears that.
      await this.opening?.end.catch(() => undefined);
      const guide = await firstValueFrom(this.guide$);
      await guide.readTiles(scan.signal, introduction, first);
    } finally {
      if (this.scan === scan && !scan.signal.aborted) {
        this.endScan();
        this.endOfScan = { panel: this.selectedPanel$.value };
      }
    }
  }

  /** All has been read, and somebody may choose only now. */
  get hasScanEnded(): boolean {
    return !!this.endOfScan;
  }

  /** Nothing is being read to people who wait for it. */
  get isScanWaiting(): boolean {
    return this.hasScanEnded || (this.getIsScanning() && !this.isReadingTiles);
  }

  /**
   * To be called when somebody chooses. After the end of a scan it goes on: he may have nothing but this one switch. Tells
   * whether he means the selected tile. What has come since then, or is still on its way, he hasn't been offered.
   */
  meansSelectedTile(): boolean {
    const { endOfScan } = this;
    this.endOfScan = undefined;
    if (!endOfScan) return !this.getIsScanning() || this.isReadingTiles;
    this.setIsScanning(true);
    return endOfScan.panel === this.selectedPanel$.value;
  }

  /** Stops reading on this board; the next one is read again. For good it ends with `setIsScanning(false)`. */
  stopGridScan(announce = true): void {
    this.scan?.abort();
    this.scan = undefined;
    if (announce) void this.playSound('Vorlesen beendet');
  }

  /** No more tiles are read, neither here nor on the next boards. */
  endScan(): void {
    this.stopGridScan(false);
    this.setIsScanning(false);
  }

  /** Whoever chooses it again since nothing has come yet means the same. */
  isOpening(tile: ReachableTile | undefined): boolean {
    return !!tile && tile === this.opening?.tile;
  }

  /** Reads no further tile while one is opened. Where that leads nowhere the scan begins anew: people may have no other way on. */
  async choose(open: () => Promise<void>, tile?: ReachableTile): Promise<void> {
    const { scan } = this;
    scan?.abort();
    const opening = (this.opening = { tile, end: open() });
    try {
      await opening.end;
    } finally {
      // Else something else was chosen meanwhile.
      if (this.opening === opening) {
        this.opening = undefined;
        if (scan && this.scan === scan) void this.startGridScan();
      }
    }
  }

  /** Speaks while the accessibility features are active. */
  async playSound(text: string): Promise<void> {
    if (!this.accessibilityService.getIsActive()) return;
    await this.accessibilityService.playSound(text).catch((error: unknown) => console.error(error));
  }

  private followAccessibility(): void {
    const { isActive$ } = this.accessibilityService;
    isActive$.pipe(takeUntilDestroyed()).subscribe((isActive) => {
      if (!isActive) this.endScan();
    });
    isActive$
      .pipe(
        map(() => this.accessibilityService.isGestureControlled),
        distinctUntilChanged(),
        switchMap((isWanted) => (isWanted ? this.followGestures() : EMPTY)),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  private followGestures(): Observable<never> {
    return this.gestures$.pipe(
      switchMap((gestures) => gestures.follow()),
      catchError((error: unknown) => {
        console.error(error);
        return EMPTY;
      }),
    );
  }

  /** Who has reached a tile by other means, such as the tab key, goes on from there. */
  private followFocus(element: Element): void {
    const tile = this.tileOf(element);
    if (tile && !this.getIsScanning()) this.setSelectedPanel(tile);
  }
}
