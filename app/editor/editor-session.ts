import { DOCUMENT, DestroyRef, Injectable, type Signal, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { Subject } from 'rxjs';
import { KonvaEventService } from '../canvas/konva-event.service';
import type { Panel } from '../model/board/panel';
import type { PanelSettings } from '../model/board/panel-settings';
import type { CanvasEditorState } from '../model/canvas/canvas-editor-state';
import { type ContentPage, hasAnyContent } from '../model/editor/content-page';
import type { EditorContent } from '../model/editor/editor-content';
import { EditorSelectionService } from './contents/editor-selection.service';
import { EditorService } from './editor.service';
import { LocalFiles } from '../editing/media/local-files';

/**
 * All that is open in one page editor. The editor's screen provides it, and whatever works on the pages asks it: nobody
 * keeps a copy of the list, of the settings or of a page's place.
 *
 * Pages, areas and contents are records that change in place. Whoever has changed one signals `contentUpdate$`, and all
 * that is read from here counts as new.
 */
@Injectable()
export class EditorSession {
  private readonly editorSelectionService = inject(EditorSelectionService);
  private readonly editorService = inject(EditorService);
  private readonly localFiles = inject(LocalFiles);
  private readonly document = inject(DOCUMENT);

  readonly contentUpdate$ = new Subject<void>();
  /** New contents that can't be seen on the canvas, or are to be written: the property table opens their row. */
  readonly expandContentEvent = new Subject<EditorContent>();

  /** New contents that wait for somebody's words: the property table has to be in sight. */
  readonly writeEvent = new Subject<void>();

  /** As it was read last. Its settings are edited in `settings`, its pages in `contentPages`. */
  readonly panel = signal<Panel | undefined>(undefined);
  /** The panel's pages are open, not its tile. */
  readonly pageMode = signal(false);
  /** Of the panel; sent when the editor saves. */
  readonly settings = signal<PanelSettings | undefined>(undefined);
  /** What is drawn at present. */
  readonly drawn = signal<{ page: ContentPage; canvas: CanvasEditorState } | undefined>(undefined);

  private readonly updates = signal(0);
  private readonly pages = signal<readonly ContentPage[]>([]);
  private readonly page = signal<ContentPage | undefined>(undefined);
  private readonly cell = signal(0);
  /** Where those stood that have made room for others. */
  private readonly placesOfEmptyPages = new WeakMap<ContentPage, number>();

  /** In the order in which they are played. A tile has one page. */
  readonly contentPages = this.asItIsNow(() => this.pages());
  readonly currentContentPage = this.asItIsNow(() => this.page());
  /** -1 without a current page. */
  readonly currentContentPageIndex = computed(() => this.pages().findIndex((page) => page === this.page()));
  /** The canvas of the current page, once that is drawn. */
  readonly konvaData = computed(() => (this.drawn()?.page === this.page() ? this.drawn()?.canvas : undefined));
  /** The current area of the current page. */
  readonly cellIndex = this.cell.asReadonly();
  readonly currentContentPageLayoutCell = this.asItIsNow(() => this.page()?.layout.cells[this.cell()]);
  /** In the order in which they were selected. */
  readonly selectedContents = toSignal(this.editorSelectionService.changeSelectedContents$, { requireSync: true });
  readonly selectionType = computed(() => this.editorSelectionService.calculateMultiSelectionType(this.selectedContents()));

  constructor() {
    this.contentUpdate$.pipe(takeUntilDestroyed()).subscribe(() => this.updates.update((count) => count + 1));
    const changesByHand$ = inject(KonvaEventService).contentUpdate$;
    changesByHand$.pipe(takeUntilDestroyed()).subscribe(() => this.contentUpdate$.next());
    inject(DestroyRef).onDestroy(() => {
      this.resetSelectedContents();
      this.localFiles.release(this.editorSelectionService.copiedContentPage);
    });
  }

  /** @param index the page to begin with */
  open(pages: readonly ContentPage[], index = 0): void {
    this.pages.set(pages);
    this.switchPage(pages[index] ?? pages[0]);
  }

  switchPage(page: ContentPage | undefined): void {
    this.page.set(page);
    this.cell.set(0);
    this.resetSelectedContents();
  }

  switchCell(index: number): void {
    this.cell.set(index);
  }

  /** The page that holds a content, whichever is shown; none when the content has gone. */
  pageOf(content: EditorContent): ContentPage | undefined {
    return this.pages().find(({ layout }) => layout.cells.some(({ contents }) => contents.includes(content)));
  }

  /**
   * Puts pages behind another one, or in its place when it is empty. Whoever still looks at that sees the first of them.
   * @param place the current page, unless it took a while to make the new ones
   */
  addPages(added: readonly ContentPage[], place = this.page()): void {
    if (place && added.length) this.bringBack(place); // others may have taken its place meanwhile
    this.addBehind(place, added);
    if (place && added.length) this.removeIfEmpty(place, added);
  }

  /** The same at the end, where an empty last page makes room for them, too, unless somebody has just turned to it. */
  appendPages(added: readonly ContentPage[], place = this.page()): void {
    const last = this.pages().at(-1);
    this.addBehind(last, added, place);
    for (const page of [place, last]) if (page && page !== this.page() && added.length) this.removeIfEmpty(page, added);
  }

  /**
   * Puts a page behind another one, also behind an empty one. Whoever still looks at that sees the new one.
   * @param place the current page, unless it took a while to make the new one
   */
  addPage(page: ContentPage, place = this.page()): void {
    this.addBehind(place, [page]);
  }

  /**
   * An empty page goes; others stay. Something may still be on its way to it: see `bringBack`.
   * @param others come in its place, and are shown when it would have been
   */
  removeIfEmpty(page: ContentPage, others: readonly ContentPage[] = []): void {
    const index = this.pages().indexOf(page);
    if (index < 0 || hasAnyContent(page.layout)) return;
    this.placesOfEmptyPages.set(page, index);
    for (const other of others) other.displayTimeString ??= page.displayTimeString;
    if (page === this.page() && others.length) this.switchPage(others[0]);
    this.removePage(page);
  }

  /** A page that has made room for others is needed after all. One that somebody has deleted stays away. */
  bringBack(page: ContentPage): void {
    const index = this.placesOfEmptyPages.get(page);
    if (index === undefined) return;
    this.placesOfEmptyPages.delete(page);
    this.pages.update((pages) => [...pages.slice(0, index), page, ...pages.slice(index)]);
  }

  /** After the current page has gone, the first one takes its turn. */
  removePage(page: ContentPage): void {
    const isCurrent = page === this.page();
    this.pages.update((pages) => pages.filter((other) => other !== page));
    if (isCurrent) this.switchPage(this.pages()[0]);
  }

  /** @param index its place when it has been moved */
  movePage(page: ContentPage, index: number): void {
    this.pages.update((pages) => {
      const others = pages.filter((other) => other !== page);
      return [...others.slice(0, index), page, ...others.slice(index)];
    });
  }

  resetSelectedContents(): void {
    this.editorSelectionService.resetSelectedContents();
  }

  /** The canvas, if it shows that page. Others are drawn when somebody turns to them. */
  canvasOf(page: ContentPage): CanvasEditorState | undefined {
    return page === this.page() ? this.konvaData() : undefined;
  }

  /** @param seen whoever still looks at it sees the first of the new ones, unless he is writing there */
  private addBehind(place: ContentPage | undefined, added: readonly ContentPage[], seen = place): void {
    if (!added.length) return;
    const isWriting =
      this.editorService.textBoxFocused$.value ||
      !!this.document.activeElement?.matches('textarea, input:is([type="text"], [type="number"], :not([type]))');
    const isSeen = (seen === this.page() && !isWriting) || !this.page();
    this.pages.update((pages) => {
      const index = place ? pages.indexOf(place) : -1;
      const before = index < 0 ? pages : pages.slice(0, index + 1);
      return [...before, ...added, ...pages.slice(before.length)];
    });
    if (isSeen) this.switchPage(added[0]);
  }

  /** A record that was changed in place is the same to a signal: this one also follows `contentUpdate$`. */
  asItIsNow<Value>(read: () => Value): Signal<Value> {
    return computed(() => (this.updates(), read()), { equal: () => false });
  }
}
