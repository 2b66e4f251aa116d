import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  DOCUMENT,
  type ElementRef,
  type OnInit,
  afterRenderEffect,
  computed,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { Dialog } from 'primeng/dialog';
import { InputText } from 'primeng/inputtext';
import { EMPTY, type Observable, type Subject, catchError, finalize, of } from 'rxjs';
import { FavoritesService } from '../../core/boards/favorites.service';
import { rememberFocus } from '../../core/dialogs/focus-return';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { Favorite } from '../../model/favorites/favorite';
import { type DialogPosition, placedAt } from './dialog-position';

const WIDTH = 480;
/** From the given place back to the dialog's left edge (pixels). */
const LEFT_OF_PLACE = 300;
/** The id of a favourite that isn't stored yet. */
const NEW_ID = -1;

/** Makes a board a favourite; renames or removes it when it already is one. */
@Component({
  selector: 'frontend-create-favorite-dialog',
  imports: [Button, Dialog, InputText],
  templateUrl: './create-favorite-dialog.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CreateFavoriteDialogComponent implements OnInit {
  private readonly favoritesService = inject(FavoritesService);
  private readonly toastService = inject(ToastService);
  private readonly document = inject(DOCUMENT);
  private readonly destroyRef = inject(DestroyRef);

  /** Opens and closes the dialog; the dialog itself says false when it is done. */
  readonly dialogControl$ = input.required<Subject<boolean>>();
  readonly gridId = input.required<number>();
  readonly dialogPosition$ = input<Observable<DialogPosition>>(EMPTY);

  protected readonly isOpen = signal(false);
  protected readonly isSaving = signal(false);
  protected readonly name = signal('');
  private readonly suggestedName = signal('');
  private readonly position = signal<DialogPosition>({ left: 0, top: 0 });
  protected readonly style = computed(() => placedAt(`${this.position().left - LEFT_OF_PLACE}px`, `${this.position().top}px`, WIDTH));

  private readonly favorites = toSignal(this.favoritesService.favorites$, { initialValue: [] });
  /** The first one where a board has several. */
  private readonly favorite = computed(() => this.favorites().find(({ gridId }) => gridId === this.gridId()));
  protected readonly isFavorite = computed(() => !!this.favorite());
  protected readonly mode = computed(() => (this.isFavorite() ? 'Favorit Bearbeiten' : 'Favorit Erstellen'));

  private readonly nameField = viewChild<ElementRef<HTMLInputElement>>('nameField');
  private returnFocus: () => void = () => undefined;

  constructor() {
    // Who starts to type replaces the suggestion.
    afterRenderEffect(() => {
      this.suggestedName();
      this.nameField()?.nativeElement.select();
    });
  }

  ngOnInit(): void {
    // Without the list the board counts as none; the failure is logged with its request.
    this.favoritesService.loadFavorites().subscribe({ error: () => undefined });
    this.dialogPosition$()
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((position) => this.position.set(position));
    this.dialogControl$()
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((isOpen) => (isOpen ? this.open() : this.isOpen.set(false)));
  }

  protected shown(): void {
    this.nameField()?.nativeElement.focus();
    this.nameField()?.nativeElement.select();
  }

  protected hidden(): void {
    this.returnFocus();
  }

  protected save(): void {
    if (!this.name() || this.isSaving()) return;
    const favorite = this.favorite();
    this.finish(
      favorite
        ? this.favoritesService.updateFavorite(favorite.id, this.name())
        : this.favoritesService.createFavorite(new Favorite(NEW_ID, this.name(), this.gridId())),
      'Der Favorit konnte nicht gespeichert werden.',
    );
  }

  protected delete(): void {
    this.finish(this.favoritesService.deleteFavoriteForGrid(this.gridId()), 'Der Favorit konnte nicht gelöscht werden.');
  }

  private open(): void {
    this.returnFocus = rememberFocus(this.document);
    this.suggestName();
    this.isOpen.set(true);
  }

  private suggestName(): void {
    const favorite = this.favorite();
    if (favorite) {
      this.suggest(favorite.name);
      return;
    }
    const nameBefore = this.name();
    this.favoritesService
      .getNameRecommendation(this.gridId())
      .pipe(
        catchError(() => of(`Ebene ${this.gridId()}`)),
        takeUntilDestroyed(this.destroyRef),
      )
      // Somebody may have typed a name in the meantime.
      .subscribe((name) => this.name() === nameBefore && this.suggest(name));
  }

  private suggest(name: string): void {
    if (!name) return;
    this.name.set(name);
    this.suggestedName.set(name);
  }

  private finish(request: Observable<unknown>, failure: string): void {
    this.isSaving.set(true);
    request.pipe(finalize(() => this.isSaving.set(false))).subscribe({
      next: () => this.dialogControl$().next(false),
      error: (error: unknown) => showFailure(this.toastService, failure, error),
    });
  }
}
