/*
 * Hosts the path editor for a learning path that is already stored. Reading loads it by the
 * route's id. Storing runs in a fixed order: look for units that lead back to this path, read the
 * stored state again, let the replacement decide on the write with the earlier and the new state
 * at hand, and after the write bring the tile in line if the name changed.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, numberAttribute } from '@angular/core';
import { EMPTY, type Observable, of, switchMap } from 'rxjs';
import { Dialogs } from '../../core/dialogs/dialogs';
import { Replacement } from '../../core/dialogs/replacement';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { LearningPathService } from '../../core/resources/learning-paths/learning-path.service';
import type { LearningPath } from '../../model/learning-paths/learning-path';
import { toUpdateLearningPathRequest } from '../../model/mappers/learning-path.mapper';
import { PathEditingComponent, type PathNames } from './path-editing.component';
import { PathTile } from './path-tile';
import { LearningPathCategoryService } from '../../core/resources/learning-paths/learning-path-category.service';

/** A stored learning path. Units keep their ids, and participants what they have done in them. */
@Component({
  selector: 'learningpath-edit-learning-path',
  imports: [PathEditingComponent],
  template: `<learningpath-path-editing heading="Lernpfad bearbeiten" [read]="read()" [store]="store" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditLearningPathComponent {
  private readonly learningPathService = inject(LearningPathService);
  private readonly categoryService = inject(LearningPathCategoryService);
  private readonly pathTile = inject(PathTile);
  private readonly dialogs = inject(Dialogs);
  private readonly toastService = inject(ToastService);

  /** Route parameter. */
  readonly learningPathId = input.required({ transform: numberAttribute });

  protected readonly read = computed(() => {
    const id = this.learningPathId();
    return (names: PathNames) => this.readStored(id, names);
  });

  /**
   * Gets the mapper for update requests, the form in which a path is sent when it is written.
   */
  private readonly replacement = new Replacement(this.dialogs, toUpdateLearningPathRequest);

  /** Meanwhile others may have changed this path, or made one of its parts lead back to it. */
  protected readonly store = (path: LearningPath, before: LearningPath, names: PathNames): Observable<void> =>
    this.learningPathService.findUnitsLeadingBack(path).pipe(
      switchMap(([unit]) => {
        // Just the first unit found is looked at; an empty list leaves it undefined and storing
        // goes on. In the other case the stream completes without a value, so nothing is written
        // and the caller gets no sign of success.
        if (unit) {
          this.refuseCircle(unit.name);
          return EMPTY;
        }
        // A colleague may have made a category for it meanwhile: one that isn't known here would be left out.
        const stored = this.categoryService
          .getAllCategories()
          .pipe(switchMap((categories) => this.readStored(path.id, { ...names, categories })));
        // Needs the path as it was when editing began as well as the edited one. The result is
        // both what the replacement is given and what gets written.
        const renewed = this.learningPathService.renewUnits(path, before);
        // A function, so the request isn't even built until the replacement asks for it. The tile
        // follows after the update has answered, and an unchanged name skips that step.
        const write = () =>
          this.learningPathService
            .updateLearningpath(renewed)
            .pipe(switchMap(() => (path.name === before.name ? of(undefined) : this.renameTile(path, before.name, names))));
        return this.replacement.store(stored, before, renewed, write);
      }),
    );

  /** A colleague may have made a tile for it meanwhile. */
  private renameTile(path: LearningPath, formerName: string, names: PathNames): Observable<void> {
    // This read comes after the write, so the stored path already has its new name. If "A" became
    // "B", it arrives as "B" and is given "A" again, so that the tile store gets the former name
    // next to the current rest.
    return this.readStored(path.id, names).pipe(switchMap((stored) => this.pathTile.store(path, { ...stored, name: formerName })));
  }

  private readStored(id: number, { categories, templates }: PathNames): Observable<LearningPath> {
    return this.learningPathService.getLearningPathById(id, categories, templates);
  }

  private refuseCircle(name: string): void {
    this.toastService.warn(
      'Der Lernpfad würde sich selbst enthalten',
      `Es wurde nichts gespeichert: „${name}“ führt inzwischen hierher zurück. Entfernen Sie diese Einheit, oder wählen Sie für sie etwas anderes.`,
      20_000,
    );
  }
}
