/*
 * Shows a list of favourites that can be filtered, opens one as a board or passes one to the
 * editor dialog. F4 and the control stream both end in open(), which empties the filter and loads
 * the favourites anew, while the rows themselves follow the service's stream and the filter text.
 * The editor is steered through a position, a board id and an open signal, which edit() sets in
 * this order.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  DOCUMENT,
  type ElementRef,
  Injector,
  type OnInit,
  afterNextRender,
  computed,
  inject,
  input,
  signal,
  viewChild,
  viewChildren,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { InputText } from 'primeng/inputtext';
import { BehaviorSubject, type Observable, ReplaySubject, filter, finalize, fromEvent } from 'rxjs';
import { FavoritesService } from '../../core/boards/favorites.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import type { Favorite } from '../../model/favorites/favorite';
import { NavigationOrigin } from '../../model/options/navigation-origin';
import { searchFor } from '../../model/texts/comparing';
import { DialogComponent } from '../dialog/dialog.component';
import { IconComponent } from '../icon/icon.component';
import { CreateFavoriteDialogComponent } from './create-favorite-dialog.component';
import { type DialogPosition, placedAt } from './dialog-position';

const WIDTH = 250;
/** From the list's left edge to the editor's place (pixels). */
const EDITOR_DISTANCE = 544;

/** The boards that somebody keeps at hand. F4 opens the list from anywhere. */
@Component({
  selector: 'frontend-select-favorite-dialog',
  imports: [CreateFavoriteDialogComponent, DialogComponent, FormsModule, IconComponent, InputText],
  templateUrl: './select-favorite-dialog.component.html',
  styleUrl: './select-favorite-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SelectFavoriteDialogComponent implements OnInit {
  private readonly favoritesService = inject(FavoritesService);
  private readonly navigationService = inject(NavigationService);
  private readonly toastService = inject(ToastService);
  private readonly document = inject(DOCUMENT);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);

  readonly dialogControl$ = input.required<Observable<boolean>>();
  /** Beside the side navigation's column (true), beside its drawer (false) or in the middle (nothing). */
  readonly isSlim$ = input.required<Observable<boolean | undefined>>();

  protected readonly isOpen = signal(false);
  private readonly isSlim = signal<boolean | undefined>(undefined);
  /**
   * The lengths pass through the clamp in placedAt. In the middle of a window 1000px wide, 42vw
   * gives 420px; at 400px it would give 168px, but the limit of 400 - 250 moves the list to 150px.
   */
  protected readonly style = computed(() => {
    // Compared with undefined, since false is a place of its own: beside the drawer.
    if (this.isSlim() === undefined) return placedAt('42vw', '30vh', WIDTH);
    return this.isSlim() ? placedAt('48px', '42px', WIDTH) : placedAt('200px', '60px', WIDTH);
  });

  protected readonly filterText = signal('');
  private readonly favorites = toSignal(this.favoritesService.favorites$, { initialValue: [] });
  protected readonly isLoading = signal(false);
  /**
   * The test is built once for each filter text or list, then applied to every name.
   */
  protected readonly found = computed(() => {
    const isFound = searchFor(this.filterText());
    return this.favorites().filter(({ name }) => isFound(name));
  });

  private readonly filterField = viewChild<ElementRef<HTMLInputElement>>('filterField');
  private readonly rows = viewChildren<ElementRef<HTMLButtonElement>>('row');
  private readonly list = viewChild<ElementRef<HTMLElement>>('list');

  protected readonly editedGridId = signal<number | undefined>(undefined);
  /**
   * The editor sends its own false through such a subject when it is done, so this has to be a
   * subject and not a plain stream.
   */
  protected readonly editorControl$ = new BehaviorSubject(false);
  /**
   * Holds nothing before the first edit, and afterwards gives the latest place even to somebody
   * who subscribes late.
   */
  protected readonly editorPosition$ = new ReplaySubject<DialogPosition>(1);

  constructor() {
    // Alt+F4 and Ctrl+F4 stay with the browser and the system. Without an argument,
    // takeUntilDestroyed works only in an injection context such as this constructor; ngOnInit has
    // to pass the DestroyRef.
    fromEvent<KeyboardEvent>(this.document, 'keydown')
      .pipe(
        filter(({ key, altKey, ctrlKey }) => key === 'F4' && !altKey && !ctrlKey),
        takeUntilDestroyed(),
      )
      .subscribe((event) => {
        event.preventDefault();
        // Also moves a list that is already open to the middle, although open() then does nothing
        // more. The place lasts until isSlim$ emits again.
        this.isSlim.set(undefined);
        this.open();
      });
  }

  ngOnInit(): void {
    // The place is subscribed to before the control stream, so that streams which emit at once
    // have set it when the list opens.
    const whileAlive = takeUntilDestroyed<boolean | undefined>(this.destroyRef);
    this.isSlim$()
      .pipe(whileAlive)
      .subscribe((isSlim) => this.isSlim.set(isSlim));
    this.dialogControl$()
      .pipe(whileAlive)
      .subscribe((isOpen) => (isOpen ? this.open() : this.close()));
  }

  protected close(): void {
    this.isOpen.set(false);
  }

  protected shown(): void {
    this.filterField()?.nativeElement.focus();
  }

  protected openFavorite({ gridId }: Favorite): void {
    // Changes only this component's own state: the control stream is read here, never written to.
    this.close();
    // Favourites are boards, also for somebody who comes from the learning management.
    void this.navigationService.navigateToArea(NavigationOrigin.GRID, gridId);
  }

  protected edit({ gridId }: Favorite): void {
    // Measures the whole dialog around the list; without one, both values fall back to 0. A left
    // edge at 48 gives the place 592, from which the editor takes off its 300 and starts at 292,
    // if the window is wide enough.
    const { left = 0, top = 0 } = this.list()?.nativeElement.closest('.p-dialog')?.getBoundingClientRect() ?? {};
    this.editorPosition$.next({ left: left + EDITOR_DISTANCE, top });
    this.editedGridId.set(gridId);
    // The editor learns of the board with the next drawing; before that it would show the one edited last.
    afterNextRender(() => this.editorControl$.next(true), { injector: this.injector });
  }

  /** From the filter into the list, and from row to row. */
  protected moveFocus(event: Event, step: 1 | -1): void {
    const rows = this.rows().map(({ nativeElement }) => nativeElement);
    // In the filter indexOf gives -1, so a step of 1 leads to row 0. A step of -1 from row 0 or
    // from the filter finds no row and ends in the filter.
    const row = rows[rows.indexOf(this.document.activeElement as HTMLButtonElement) + step];
    // After the last row the focus stays and the key keeps its usual effect, as preventDefault
    // comes later.
    if (!row && step === 1) return;
    event.preventDefault();
    (row ?? this.filterField()?.nativeElement)?.focus();
  }

  private open(): void {
    // A second request while the list is open keeps the typed filter and starts no further
    // loading.
    if (this.isOpen()) return;
    this.filterText.set('');
    this.isOpen.set(true);
    // Set before subscribing: a source that completes at once runs finalize during the
    // subscription, and a later true would never be taken back.
    this.isLoading.set(true);
    this.favoritesService
      .loadFavorites()
      .pipe(finalize(() => this.isLoading.set(false)))
      .subscribe({
        error: (error: unknown) => showFailure(this.toastService, 'Die Favoriten konnten nicht geladen werden.', error),
      });
  }
}
