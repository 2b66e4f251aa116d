/*
 * Shows one folder of the chosen tree with its path, search, uploads, menus and shortcuts, and
 * joins the services behind them. `FolderRoute` holds the way to the shown folder: a new root
 * restarts it, and a search adds its result as one more stop. A new search, a new root and a jump
 * back first end a search that is still running, lest its late answer be added to another folder.
 */
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  effect,
  type ElementRef,
  inject,
  Injector,
  input,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { finalize, type Subscription } from 'rxjs';
import { failureText } from '../../core/dialogs/toast/request-failure';
import { FormatService } from '../../core/media/files/format.service';
import { MediaPoolInsertService } from '../../core/media/files/media-pool-insert.service';
import type { MediaPoolDirectory, MediaPoolEntry, MediaPoolFile } from '../../model/media-pool/media-pool-entry';
import { ContextMenus } from '../../staff-kit/context-menu/context-menus';
import { LoadStateComponent } from '../../shell/loading/load-state.component';
import { DragAndDropDirective } from '../../shell/file-drop/drag-and-drop.directive';
import { MediaPoolRootType, rootNames } from '../media-pool-root-type';
import { MediaPoolService } from '../media-pool.service';
import { MediaPoolClipboardService } from '../selection/media-pool-clipboard.service';
import { MediaPoolSelectionService } from '../selection/media-pool-selection.service';
import { menuFor, shortcutOf } from './entry-menu';
import { infoText } from './entry-texts';
import { FolderRoute } from './folder-route';
import { MediaPoolContentsGridComponent } from './media-pool-contents-grid.component';
import { MediaPoolToolbarComponent } from './media-pool-toolbar.component';
import { PoolActions } from './pool-actions';
import { PoolUploads } from './pool-uploads';

/** One folder of the chosen tree, the way to it, and everything that can be done there. */
@Component({
  selector: 'frontend-media-pool-contents-view',
  imports: [DragAndDropDirective, LoadStateComponent, MediaPoolContentsGridComponent, MediaPoolToolbarComponent],
  templateUrl: './media-pool-contents-view.component.html',
  styleUrl: './media-pool-contents-view.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [PoolActions, PoolUploads],
})
export class MediaPoolContentsViewComponent {
  private readonly formatService = inject(FormatService);
  private readonly mediaPoolService = inject(MediaPoolService);
  private readonly mediaPoolSelectionService = inject(MediaPoolSelectionService);
  private readonly mediaPoolClipboardService = inject(MediaPoolClipboardService);
  private readonly contextMenus = inject(ContextMenus);
  private readonly mediaPoolInsertService = inject(MediaPoolInsertService);
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly actions = inject(PoolActions);
  private readonly uploads = inject(PoolUploads);
  protected readonly route = inject(FolderRoute);

  readonly rootDirectoryType = input.required<MediaPoolRootType>();
  readonly rootDirectory = input<MediaPoolDirectory>();
  readonly isLoadingRoot = input(false);
  /** Why the root couldn't be loaded. */
  readonly loadingRootError = input<string>();
  readonly mobile = input(false);
  readonly reloadRoot = output<void>();

  /** What was searched for last. */
  private searchTerm = '';
  /** What stands in the field: in any other folder nobody searches for it. */
  protected readonly fieldText = signal('');
  private searching?: Subscription;
  private readonly isSearching = signal(false);
  private readonly searchError = signal<string | undefined>(undefined);
  protected readonly isLoading = computed(() => this.isLoadingRoot() || this.isSearching());
  /**
   * A root that couldn't be loaded outranks a failed search, and `retry` goes by the same order.
   */
  protected readonly error = computed(() => this.loadingRootError() ?? this.searchError());
  protected readonly disableEditing = computed(() => this.rootDirectoryType() === MediaPoolRootType.RECYCLE_BIN);
  protected readonly infoText = computed(() =>
    infoText(
      this.mediaPoolSelectionService.selectedItems,
      this.mediaPoolClipboardService.getEntries(),
      this.mediaPoolClipboardService.getMode(),
      (bytes) => this.formatService.formatBytes(bytes),
    ),
  );
  protected readonly breadcrumbItems = computed(() =>
    this.route.stops().map(({ directory, isSearchResult }, position) => {
      // The root goes by the name of its tree, or by the folder's own where there is none.
      if (position === 0) return rootNames[this.rootDirectoryType()] ?? directory.name;
      return isSearchResult ? 'Suchergebnisse' : directory.name;
    }),
  );
  protected readonly emptyText = computed(() => {
    if (this.route.stops().at(-1)?.isSearchResult) return 'Nichts gefunden.';
    return this.disableEditing() ? 'Hier liegt nichts.' : 'Hier ist noch nichts.';
  });

  private readonly grid = viewChild(MediaPoolContentsGridComponent);
  private readonly path = viewChild.required<ElementRef<HTMLElement>>('path');

  constructor() {
    effect(() => {
      // Both inputs are read here so that either one starts the effect again; what the calls below
      // read doesn't.
      const [type, root] = [this.rootDirectoryType(), this.rootDirectory()];
      untracked(() => {
        this.endSearch();
        this.route.start(type, root);
      });
    });
    effect(() => {
      const isSearchResult = this.route.stops().at(-1)?.isSearchResult;
      // `isSearching` is read untracked, as a change of the way alone should set the field. While
      // a search runs, leaving the old result mustn't wipe the term just typed; once a result is
      // shown its term stands there, and in other folders the field is emptied.
      if (!untracked(this.isSearching)) this.fieldText.set(isSearchResult ? this.searchTerm : '');
    });
    // Where the path is longer than its line, its end matters.
    effect(() => {
      // Read just to run again when the path changes; its new items must be rendered before the
      // line can scroll to them.
      this.breadcrumbItems();
      afterNextRender(() => this.path().nativeElement.scrollTo({ left: Number.MAX_SAFE_INTEGER }), { injector: this.injector });
    });
  }

  protected uploadFiles(): void {
    void this.uploads.choose((uploaded) => this.reveal(uploaded));
  }

  protected uploadDropped(files: File[]): void {
    // Nothing can be dropped into the recycle bin.
    if (!this.disableEditing()) void this.uploads.upload(files, (uploaded) => this.reveal(uploaded));
  }

  protected search(term: string): void {
    // Kept for `retry` and for the field.
    this.searchTerm = term;
    this.endSearch();
    // Leaves an earlier result first, so that the search starts from the folder itself and not
    // from what was found in it. With an empty term it ends there, back in the folder.
    this.route.leaveSearch();
    const folder = this.route.shown();
    if (!folder || !term) return;
    // At the bin's root the whole bin is searched; a folder within it is searched like one of
    // another tree.
    const isWholeBin = this.disableEditing() && this.route.stops().length === 1;
    // Set after `endSearch`, whose unsubscribing runs `finalize` and resets it, and before
    // subscribing, as an answer that came at once would otherwise leave it true.
    this.isSearching.set(true);
    const results$ = isWholeBin ? this.mediaPoolService.searchInRecycleBin(term) : this.mediaPoolService.searchInDirectory(folder, term);
    this.searching = results$.pipe(finalize(() => this.isSearching.set(false))).subscribe({
      next: (found) => this.route.showSearchResult(found),
      error: (error: unknown) => this.searchError.set(failureText(error)),
    });
  }

  protected jumpBackTo(position: number): void {
    // A late answer would be added behind the stop that was jumped to.
    this.endSearch();
    this.route.jumpBackTo(position);
  }

  protected retry(): void {
    if (this.loadingRootError()) this.reloadRoot.emit();
    else this.search(this.searchTerm);
  }

  protected showOptions(event: MouseEvent, entries: readonly MediaPoolEntry[]): void {
    this.contextMenus.open(event, menuFor(entries, this.actions));
  }

  protected showDirectoryOptions(event: MouseEvent): void {
    const disabled = !this.actions.canPaste();
    const paste = { label: 'Einfügen', icon: 'custom-icon-content-paste', disabled, command: () => this.actions.paste() };
    this.contextMenus.open(event, [paste]);
  }

  /** The keys that people know from their computer do what the menus do. */
  protected runShortcut(event: KeyboardEvent): void {
    const shortcut = shortcutOf(event);
    // Shortcuts come from the menu of the selection and thus share its rules: F2 finds nothing
    // when two entries are selected. Pasting isn't in that menu and is looked up without a
    // selection.
    const item = menuFor(this.mediaPoolSelectionService.selectedItems, this.actions).find((candidate) => candidate.shortcut === shortcut);
    const run = shortcut === 'Control+v' ? () => this.actions.paste() : item?.command;
    // Other keys keep what the browser does with them.
    if (!run) return;
    event.preventDefault();
    run();
  }

  protected insert(file: MediaPoolFile): void {
    if (file.isDeleted) return;
    // `triggerInsert` is given no file, so the file is selected first.
    this.mediaPoolSelectionService.selectItem(file);
    this.mediaPoolInsertService.triggerInsert();
  }

  /** Nobody waits for its answer any more. */
  private endSearch(): void {
    // This also runs `finalize`, so the loading state ends; a search that is already over isn't
    // affected.
    this.searching?.unsubscribe();
    this.searchError.set(undefined);
  }

  /** Whoever brings files goes on with them, but they stand at the end, which may be far away. He may have left before. */
  private reveal(uploaded: readonly MediaPoolFile[]): void {
    if (this.destroyRef.destroyed) return;
    const selection = this.mediaPoolSelectionService;
    // Others that are ticked stay so, and nothing is ticked in a folder that somebody has left meanwhile.
    if (this.route.shown()?.files.includes(uploaded[0])) selection.selectItems([...selection.selectedItems, ...uploaded]);
    // In single mode the last file is scrolled to, otherwise the first.
    const shown = selection.selectionMode === 'single' ? uploaded[uploaded.length - 1] : uploaded[0];
    // The grid may be absent, and it has the new files after the next render; if they aren't in
    // the shown folder, it finds nothing and stays where it is.
    afterNextRender(() => this.grid()?.reveal(shown), { injector: this.injector });
  }
}
