import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { Dialogs, injectDialog } from '../../core/dialogs/dialogs';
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

  /** None for a new category. */
  private readonly record = this.sharedRecord(this.dialog.data);

  protected readonly store = (values: NameAndDescription): Observable<unknown> =>
    this.record ? this.record.save(values) : this.categoryService.createCategory({ ...this.dialog.data, ...values });

  private sharedRecord(category: LearningPathCategory): SharedRecord<LearningPathCategory> | undefined {
    if (category.id < 0) return undefined;
    const read = () => this.categoryService.getCategoryById(category.id);
    return new SharedRecord(this.dialogs, category, read, (changed) => this.categoryService.updateCategory(category.id, changed));
  }
}
