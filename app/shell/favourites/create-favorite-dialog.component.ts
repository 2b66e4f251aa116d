import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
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
import { InputText } from 'primeng/inputtext';
import { EMPTY, type Observable, type Subject, catchError, map, of } from 'rxjs';
import { FavoritesService } from '../../core/boards/favorites.service';
import { action } from '../../core/dialogs/action';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import { Favorite } from '../../model/favorites/favorite';
import { DialogComponent } from '../dialog/dialog.component';
import { DialogFrameComponent } from '../dialog/dialog-frame.component';
import { type DialogPosition, placedAt } from './dialog-position';

const WIDTH = 480;
/** From the given place back to the dialog's left edge (pixels). */
const LEFT_OF_PLACE = 300;
/** The id of a favourite that isn't stored yet. */
const NEW_ID = -1;

/** Makes a board a favourite; renames or removes it when it already is one. */
@Component({
  selector: 'frontend-create-favorite-dialog',
  imports: [Button, DialogComponent, DialogFrameComponent, InputText],
  templateUrl: './create-favorite-dialog.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CreateFavoriteDialogComponent implements OnInit {
  private readonly favoritesService = inject(FavoritesService);
  private readonly destroyRef = inject(DestroyRef);

  /** Opens and closes the dialog; the dialog itself says false when it is done. */
  readonly dialogControl$ = input.required<Subject<boolean>>();
  readonly gridId = input.required<number>();
  readonly dialogPosition$ = input<Observable<DialogPosition>>(EMPTY);

  protected readonly isOpen = signal(false);
  /** For which it was opened: the board below it may change. */
  private readonly boardId = signal(0);
  protected readonly name = signal('');
  private readonly suggestedName = signal('');
  private readonly position = signal<DialogPosition>({ left: 0, top: 0 });
  protected readonly style = computed(() => placedAt(`${this.position().left - LEFT_OF_PLACE}px`, `${this.position().top}px`, WIDTH));

  private readonly favorites = toSignal(this.favoritesService.favorites$, { initialValue: [] });
  /** The first one where a board has several. */
  private readonly favorite = computed(() => this.favorites().find(({ gridId }) => gridId === this.boardId()));
  protected readonly isFavorite = computed(() => !!this.favorite());
  protected readonly mode = computed(() => (this.isFavorite() ? 'Favorit Bearbeiten' : 'Favorit Erstellen'));

  private readonly nameField = viewChild<ElementRef<HTMLInputElement>>('nameField');

  protected readonly save = action(
    () => {
      const [favorite, boardId] = [this.favorite(), this.boardId()];
      const saving = favorite
        ? this.favoritesService.updateFavorite(favorite.id, this.name())
        : this.favoritesService.createFavorite(new Favorite(NEW_ID, this.name(), boardId));
      return saving.pipe(map(() => boardId));
    },
    { failure: 'Der Favorit konnte nicht gespeichert werden.', done: (boardId) => this.close(boardId) },
  );
  protected readonly delete = action(
    () => {
      const boardId = this.boardId();
      return this.favoritesService.deleteFavoriteForGrid(boardId).pipe(map(() => boardId));
    },
    { failure: 'Der Favorit konnte nicht gelöscht werden.', done: (boardId) => this.close(boardId) },
  );

  constructor() {
    // Who starts to type replaces the suggestion.
    afterRenderEffect(() => {
      this.suggestedName();
      this.nameField()?.nativeElement.select();
    });
  }

  ngOnInit(): void {
    // Without the list the board counts as none; the failure is logged with its request.
    this.favoritesService.loadFavorites().subscribe({ error: loggedWithRequest });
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

  private open(): void {
    this.boardId.set(this.gridId());
    // The name of the board before must not become this one's while its own is on the way.
    this.name.set('');
    this.suggestedName.set('');
    this.suggestName();
    this.isOpen.set(true);
  }

  /** Unless it was opened for another board meanwhile. */
  private close(boardId: number): void {
    if (boardId === this.boardId()) this.dialogControl$().next(false);
  }

  private suggestName(): void {
    const favorite = this.favorite();
    if (favorite) {
      this.suggest(favorite.name);
      return;
    }
    const [nameBefore, boardId] = [this.name(), this.boardId()];
    this.favoritesService
      .getNameRecommendation(boardId)
      .pipe(
        catchError(() => of(`Ebene ${boardId}`)),
        takeUntilDestroyed(this.destroyRef),
      )
      // Somebody may have typed a name in the meantime, or opened it for another board.
      .subscribe((name) => this.name() === nameBefore && boardId === this.boardId() && this.suggest(name));
  }

  private suggest(name: string): void {
    if (!name) return;
    this.name.set(name);
    this.suggestedName.set(name);
  }
}
