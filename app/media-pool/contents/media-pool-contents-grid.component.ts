/*
 * Draws a folder's entries as a grid in which just the cells near the visible part exist as
 * elements. Size and scroll position feed the geometry, which decides what is drawn; an entry's
 * index in `entries` links its element, its cell and its record. Clicks, keys and a dragged
 * rectangle change the shared selection, while opening, inserting and menus are handed out as
 * outputs. Focusing an entry waits for the next render, because its element may not exist before.
 */
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  DOCUMENT,
  effect,
  type ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import type { MediaKind } from '../../model/media-pool/media-kind';
import { keyOf, MediaPoolDirectory, type MediaPoolEntry, MediaPoolFile, nameOf } from '../../model/media-pool/media-pool-entry';
import { MenuRequestDirective } from '../../staff-kit/context-menu/menu-request.directive';
import { MediaPoolClipboardService } from '../selection/media-pool-clipboard.service';
import { MediaPoolSelectionService } from '../selection/media-pool-selection.service';
import { areTouching, GridGeometry, type Rectangle } from './grid-geometry';
import { RectangleSelection } from './rectangle-selection';
import { ThumbnailAddresses, ThumbnailDirective } from './thumbnail.directive';

const iconClasses: Record<MediaKind, string> = {
  picture: 'custom-icon-media-pool-picture-file',
  video: 'custom-icon-media-pool-video-file',
  audio: 'custom-icon-media-pool-audio-file',
  document: 'custom-icon-media-pool-document-file',
  pdf: 'custom-icon-pdf-colored',
};

/** Pixels that stay free above or below an entry that was scrolled to. */
const EDGE = 16;

/** What a folder holds, as icons that can be selected and opened. */
@Component({
  selector: 'frontend-media-pool-contents-grid',
  imports: [MenuRequestDirective, ThumbnailDirective],
  templateUrl: './media-pool-contents-grid.component.html',
  styleUrl: './media-pool-contents-grid.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [ThumbnailAddresses],
})
export class MediaPoolContentsGridComponent {
  private readonly mediaPoolSelectionService = inject(MediaPoolSelectionService);
  private readonly mediaPoolClipboardService = inject(MediaPoolClipboardService);
  private readonly injector = inject(Injector);

  readonly directory = input<MediaPoolDirectory>();
  /** One click opens a folder. */
  readonly mobile = input(false);
  readonly emptyText = input('Hier ist noch nichts.');
  readonly navigateTo = output<MediaPoolDirectory>();
  readonly showOptions = output<{ originalEvent: MouseEvent; selectedItems: readonly MediaPoolEntry[] }>();
  readonly showDirectoryOptions = output<{ originalEvent: MouseEvent; directory: MediaPoolDirectory }>();
  readonly insertFile = output<MediaPoolFile>();

  /**
   * Folders come before files, and the position in this list is the index used throughout.
   */
  protected readonly entries = computed<MediaPoolEntry[]>(() => {
    const directory = this.directory();
    return directory ? [...directory.directories, ...directory.files] : [];
  });
  /** By key, as what was cut: the folder may have been loaded again since. */
  protected readonly selected = computed(() => new Set(this.mediaPoolSelectionService.selectedItems.map(keyOf)));
  protected readonly keyOf = keyOf;
  private readonly cut = computed(
    () => new Set(this.mediaPoolClipboardService.getMode() === 'move' ? this.mediaPoolClipboardService.getEntries().map(keyOf) : []),
  );
  /** The place that the keyboard is at. */
  protected readonly current = linkedSignal({ source: this.directory, computation: () => 0 });
  /**
   * Stays in range when entries go: at place 9 with 5 entries left it is 4, and in an empty folder
   * -1.
   */
  protected readonly currentIndex = computed(() => Math.min(this.current(), this.entries().length - 1));

  private readonly grid = viewChild.required<ElementRef<HTMLElement>>('grid');
  /**
   * Before the first measurement the width of 0 still makes one column, and up to three entries
   * are drawn.
   */
  private readonly size = signal({ width: 0, height: 0, rem: 16 });
  protected readonly top = signal(0);
  protected readonly geometry = computed(() => new GridGeometry(this.size().width, this.entries().length, this.size().rem));
  /** Only what is in sight: a folder of thousands is as quick as a small one. The keyboard's place never goes. */
  protected readonly drawn = computed(
    () => {
      // The keyboard's place is added in front or behind, so the indexes stay ascending: with 12
      // to 39 drawn and the keyboard at 5, the list is 5, 12, 13 and so on. `equal` below keeps
      // the old list while scrolling leaves the same rows, so nothing is drawn anew for it.
      const { from, to } = this.geometry().drawn(this.top(), this.size().height);
      const indexes = Array.from({ length: Math.max(0, to - from) }, (_, offset) => from + offset);
      const current = this.currentIndex();
      if (current >= 0 && current < from) indexes.unshift(current);
      if (current >= to) indexes.push(current);
      return indexes;
    },
    { equal: (one, other) => one.length === other.length && one.every((index, place) => index === other[place]) },
  );

  private readonly rectangle = new RectangleSelection(inject(DOCUMENT), {
    onChange: (rectangle) => this.selectWithin(rectangle),
    onClick: () => this.mediaPoolSelectionService.clearSelection(),
  });

  /** With the first click of the last double click. */
  private clicked?: MediaPoolEntry;

  protected readonly nameOf = nameOf;

  constructor() {
    const destroyRef = inject(DestroyRef);
    destroyRef.onDestroy(() => this.rectangle.end());
    // The grid's element can't be read before the view exists, and this callback has no injection
    // context, hence the explicit injector. The observer reports once as soon as it observes,
    // which brings the first measurement.
    afterNextRender(() => {
      const grid = this.grid().nativeElement;
      effect(() => this.directory() && grid.scrollTo({ top: 0 }), { injector: this.injector });
      effect(() => this.entries() && this.keepFocus(grid), { injector: this.injector });
      const observer = new ResizeObserver(() => this.measure(grid));
      observer.observe(grid);
      destroyRef.onDestroy(() => observer.disconnect());
    });
  }

  /** Brings an entry into sight and the keyboard to it. */
  reveal(entry: MediaPoolEntry): void {
    // Looks for this very record, not for its key, so one that isn't in the shown folder changes
    // nothing.
    const index = this.entries().indexOf(entry);
    if (index >= 0) this.goTo(index);
  }

  protected iconOf(entry: MediaPoolEntry): string {
    return entry instanceof MediaPoolFile ? (iconClasses[entry.fileType] ?? 'custom-icon-draft') : 'custom-icon-media-pool-folder';
  }

  /** Where the ending of its name begins. */
  protected endingOf(entry: MediaPoolEntry): number {
    const dot = entry instanceof MediaPoolFile ? entry.fileName.lastIndexOf('.') : -1;
    // A dot at the start begins no ending: ".png" gives 4, its whole length, while "a.b.png" gives
    // 3.
    return dot > 0 ? dot : nameOf(entry).length;
  }

  protected pictured(entry: MediaPoolEntry): MediaPoolFile | undefined {
    const isPictured = entry instanceof MediaPoolFile && !['audio', 'pdf', 'document'].includes(entry.fileType);
    return isPictured ? entry : undefined;
  }

  protected isCut(entry: MediaPoolEntry): boolean {
    return this.cut().size > 0 && this.cut().has(keyOf(entry));
  }

  protected press(event: PointerEvent): void {
    const grid = this.grid().nativeElement;
    // The scrollbar belongs to the element, too.
    if (event.target === grid && event.offsetX < grid.clientWidth) this.rectangle.start(event);
  }

  protected click(event: MouseEvent): void {
    const entry = this.entryAt(event);
    // The second click of a double click may hit what the first one has opened.
    if (!entry || event.detail > 1) return;
    this.clicked = entry;
    // The check mark counts like a held Ctrl key, and on mobile it is the way to select a folder,
    // which a click elsewhere would open.
    const isCheckMark = event.target instanceof HTMLElement && event.target.classList.contains('check');
    if (this.mobile() && entry instanceof MediaPoolDirectory && !isCheckMark) this.navigateTo.emit(entry);
    else this.mediaPoolSelectionService.selectItem(entry, event.ctrlKey || event.metaKey || isCheckMark);
  }

  protected doubleClick(event: MouseEvent): void {
    const entry = this.entryAt(event);
    // If the first click has opened a folder, the second may land on an entry of the next one,
    // which isn't `clicked` and stays closed.
    if (entry === this.clicked) this.open(entry);
  }

  protected open(entry: MediaPoolEntry | undefined): void {
    if (entry instanceof MediaPoolDirectory) this.navigateTo.emit(entry);
    else if (entry) this.insertFile.emit(entry);
  }

  protected askForMenu(event: MouseEvent): void {
    const entry = this.entryAt(event);
    const directory = this.directory();
    if (entry) {
      // An entry outside the selection is selected first, so that the menu is about what was
      // clicked; within the selection the menu is for the whole of it.
      if (!this.selected().has(keyOf(entry))) this.mediaPoolSelectionService.selectItem(entry);
      this.showOptions.emit({ originalEvent: event, selectedItems: this.mediaPoolSelectionService.selectedItems });
    } else if (directory) {
      this.showDirectoryOptions.emit({ originalEvent: event, directory });
    }
  }

  protected entryAt(event: Event): MediaPoolEntry | undefined {
    return this.entries()[this.indexAt(event)];
  }

  protected follow(event: FocusEvent): void {
    // However the focus got to an entry, by Tab or by click, the arrows go on from there.
    const index = this.indexAt(event);
    if (index >= 0) this.current.set(index);
  }

  protected steer(event: KeyboardEvent): void {
    const index = this.indexAt(event);
    if (index < 0 || event.altKey) return;
    const entry = this.entries()[index];
    const last = this.entries().length - 1;
    const { columns } = this.geometry();
    // Home and End step by the greatest distance and are clamped below: with 10 entries, Home at 5
    // gives 5 - 9 = -4, thus 0. Arrows that would leave the folder don't move: up from 1 with four
    // columns gives -3.
    const steps: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -columns, ArrowDown: columns, Home: -last, End: last };
    if (event.key in steps) {
      const next = index + steps[event.key];
      const isLeap = event.key === 'Home' || event.key === 'End';
      if (isLeap || (next >= 0 && next <= last)) this.goTo(Math.min(Math.max(next, 0), last));
      // `goTo` has already set the place, so this reads the new one. With Ctrl the focus moves
      // alone, and the space bar can then pick single entries.
      if (!event.ctrlKey) this.mediaPoolSelectionService.selectItem(this.entries()[this.currentIndex()]);
    } else if (event.key === ' ') {
      this.mediaPoolSelectionService.selectItem(entry, true);
    } else if (event.key === 'Enter') {
      this.open(entry);
    } else {
      return;
    }
    event.preventDefault();
  }

  /** Whoever is at an entry that goes, because it was deleted or opened, goes on at the one in its place. */
  private keepFocus(grid: HTMLElement): void {
    // Taken before the entries are drawn anew: once its element is removed, the focus has left the
    // grid and no longer tells where it was.
    const { activeElement } = grid.ownerDocument;
    const goOn = () => activeElement?.isConnected || this.goTo(this.currentIndex());
    if (grid.contains(activeElement)) afterNextRender(goOn, { injector: this.injector });
  }

  private goTo(index: number): void {
    const grid = this.grid().nativeElement;
    if (index < 0) {
      grid.focus(); // an empty folder has a menu, too
      return;
    }
    // A cell from 696 to 816 in a view 500 high at scroll position 0 scrolls to 816 + 16 - 500 =
    // 332; one that is wholly in sight moves nothing.
    const { top, bottom } = this.geometry().cellOf(index);
    if (top < grid.scrollTop) grid.scrollTop = top - EDGE;
    else if (bottom > grid.scrollTop + grid.clientHeight) grid.scrollTop = bottom + EDGE - grid.clientHeight;
    // Setting the place makes sure that the entry is drawn, even far from what was in sight, so
    // its element is there after the render. The scrolling is done by then, hence `preventScroll`.
    this.current.set(index);
    const focus = () => grid.querySelector<HTMLElement>(`[data-index="${index}"]`)?.focus({ preventScroll: true });
    afterNextRender(focus, { injector: this.injector });
  }

  private selectWithin(rectangle: Rectangle): void {
    const grid = this.grid().nativeElement;
    const { left, top } = grid.getBoundingClientRect();
    // From viewport to contents: with the grid's top at 100 and 300 scrolled, `y` is -200, and a
    // rectangle that starts at 150 starts at 350 in the contents. The geometry is asked for all
    // entries, so those without an element can be hit as well.
    const [x, y] = [left, top - grid.scrollTop];
    const within = { left: rectangle.left - x, right: rectangle.right - x, top: rectangle.top - y, bottom: rectangle.bottom - y };
    const geometry = this.geometry();
    this.mediaPoolSelectionService.selectItems(this.entries().filter((_, index) => areTouching(geometry.cellOf(index), within)));
  }

  private indexAt({ target }: Event): number {
    const entry = target instanceof Element && target.closest<HTMLElement>('.entry');
    return entry ? Number(entry.dataset['index']) : -1;
  }

  private measure({ clientWidth: width, clientHeight: height, ownerDocument }: HTMLElement): void {
    // The client size leaves out the scrollbar, and 16 steps in when the font size can't be
    // parsed.
    this.size.set({ width, height, rem: parseFloat(getComputedStyle(ownerDocument.documentElement).fontSize) || 16 });
  }
}
