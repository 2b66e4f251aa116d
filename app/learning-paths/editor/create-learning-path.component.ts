/*
 * Hosts the path editor for creating a learning path, giving it one function to read the starting
 * path and one to store the result. Reading yields an empty path, or a copy when the query
 * parameter holds an id. Storing first saves the path through a record that knows how to create
 * and how to update, and then, for a copy, hands the saved path and its original to the tile
 * store.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, numberAttribute } from '@angular/core';
import { type Observable, catchError, map, of, switchMap, tap } from 'rxjs';
import { isStoredAs } from '../../core/dialogs/may-replace';
import { NewRecord } from '../../core/dialogs/new-record';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { LearningPathService } from '../../core/resources/learning-paths/learning-path.service';
import { toCreateLearningPathRequest } from '../../model/mappers/learning-path.mapper';
import { type LearningPath, createNewLearningPath } from '../../model/learning-paths/learning-path';
import { PathEditingComponent, type PathNames } from './path-editing.component';
import { PathTile } from './path-tile';

/** A new learning path, or one that starts as the copy of another. */
@Component({
  selector: 'learningpath-create-learning-path',
  imports: [PathEditingComponent],
  template: `<learningpath-path-editing heading="Lernpfad erstellen" [read]="read()" [store]="store" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CreateLearningPathComponent {
  private readonly learningPathService = inject(LearningPathService);
  private readonly pathTile = inject(PathTile);
  private readonly toastService = inject(ToastService);

  /** Query parameter: the path to copy. */
  readonly copyId = input(0, { transform: (id: unknown) => numberAttribute(id, 0) });

  /** What was copied. Paths are created without a tile of their own: a copy gets its original's. */
  private original?: LearningPath;

  /**
   * A new function results whenever the id changes. Text that isn't a number became 0 in the
   * input's transform, so it leads to an empty path, as do negative ids.
   */
  protected readonly read = computed(() => {
    const id = this.copyId();
    return (names: PathNames) => (id > 0 ? this.copy(id, names) : of(createNewLearningPath()));
  });
  /**
   * The functions tell the record how to list, create and update paths, and how to recognise a
   * listed path as the one that was sent. For that, both are turned into create requests, so
   * whatever such a request leaves out doesn't count. An update answers with the known id, which
   * gives it the same form of result as creating.
   */
  private readonly record = new NewRecord<LearningPath, LearningPath, Pick<LearningPath, 'id'>>(
    () => this.learningPathService.getLearningPaths(),
    (path) => this.learningPathService.createLearningPath(path),
    ({ id }, path) => this.learningPathService.updateLearningpath({ ...path, id }).pipe(map(() => ({ id }))),
    (made, sent) => isStoredAs(toCreateLearningPathRequest(sent), toCreateLearningPathRequest(made)),
  );

  /**
   * The tile needs the id under which the path was saved, so it has to wait for the record and
   * takes that id instead of the path's own.
   */
  protected readonly store = (path: LearningPath): Observable<unknown> =>
    this.record
      .save(path)
      .pipe(switchMap(({ id }) => (this.original ? this.pathTile.store({ ...path, id }, this.original) : of(undefined))));

  /**
   * The original is remembered before the copy is made from it, because storing the tile later
   * needs the path as it was loaded.
   */
  private copy(id: number, { categories, templates }: PathNames): Observable<LearningPath> {
    return this.learningPathService.getLearningPathById(id, categories, templates).pipe(
      tap((path) => (this.original = path)),
      map((path) => this.learningPathService.copyPath(path)),
      catchError((error: unknown) => {
        showFailure(this.toastService, { summary: 'Fehler beim kopieren', detail: 'Der Lernpfad konnte nicht kopiert werden' }, error);
        // After a failed load the editor still opens, with an empty path; the stream goes on
        // instead of ending in an error.
        return of(createNewLearningPath());
      }),
    );
  }
}
