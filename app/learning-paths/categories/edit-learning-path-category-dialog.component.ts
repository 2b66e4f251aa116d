/*
 * Lets somebody enter the name and description of a category and saves them. The category given to
 * the dialog decides how: `createRecord` makes a `NewRecord` or a `SharedRecord` of it, and the
 * form's values reach that record's `save` through `store`. The dialog closes once the form
 * reports that it has saved.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { Dialogs, injectDialog } from '../../core/dialogs/dialogs';
import { NewRecord } from '../../core/dialogs/new-record';
import { SharedRecord } from '../../core/dialogs/shared-record';
import { LearningPathCategoryService } from '../../core/resources/learning-paths/learning-path-category.service';
import { type NameAndDescription, NamedRecordFormComponent } from '../../editing/named-record/named-record-form.component';
import type { LearningPathCategory } from '../../model/learning-paths/learning-path';

/** Makes a category of learning paths, or changes one. */
@Component({
  selector: 'learningpath-edit-category-learningpath-dialog',
  imports: [NamedRecordFormComponent],
  template: `
    <frontend-named-record-form
      label="Kategoriename"
      failure="Die Kategorie konnte nicht gespeichert werden."
      [record]="dialog.data"
      [store]="store"
      (saved)="dialog.close()"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditLearningPathCategoryDialogComponent {
  private readonly categoryService = inject(LearningPathCategoryService);
  private readonly dialogs = inject(Dialogs);
  /** One with an id below 0 is new. */
  protected readonly dialog = injectDialog<LearningPathCategory>('No category was given to edit');

  /**
   * Has to stand below `dialog` and the services, because fields are initialised in order and
   * `createRecord` reads them.
   */
  private readonly record = this.createRecord(this.dialog.data);

  /**
   * An arrow function, since the form gets it as a value and `this` must still be the dialog.
   */
  protected readonly store = (values: NameAndDescription): Observable<unknown> => this.record.save(values);

  private createRecord(
    category: LearningPathCategory,
  ): SharedRecord<LearningPathCategory> | NewRecord<NameAndDescription, LearningPathCategory> {
    if (category.id < 0) {
      // Two categories without a parent both give `undefined` here, so they count as neighbours at
      // the top level.
      const isBeside = ({ parentCategory }: LearningPathCategory) => parentCategory?.id === category.parentCategory?.id;
      // The form's values are laid over the given category, so the new one keeps its parent. The
      // update goes by the id of the category that was made, not by the one below 0.
      return new NewRecord<NameAndDescription, LearningPathCategory>(
        () => this.categoryService.getAllCategories().pipe(map((tree) => this.categoryService.flattenCategories(tree).filter(isBeside))),
        (values) => this.categoryService.createCategory({ ...category, ...values }),
        (made, values) => this.categoryService.updateCategory(made.id, { ...made, ...values }),
      );
    }
    const read = () => this.categoryService.getCategoryById(category.id);
    return new SharedRecord(this.dialogs, category, read, (changed) => this.categoryService.updateCategory(category.id, changed));
  }
}
