import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { InputText } from 'primeng/inputtext';
import type { Observable } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { Dialogs, injectDialog } from '../../core/dialogs/dialogs';
import { SharedRecord } from '../../core/dialogs/shared-record';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { LearningPathCategoryService } from '../../core/resources/learning-paths/learning-path-category.service';
import type { LearningPathCategory } from '../../model/learning-paths/learning-path';
import { FormFieldComponent } from '../../shell/admin/form/form-field.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';

/** Makes a category of learning paths, or changes one. */
@Component({
  selector: 'learningpath-edit-category-learningpath-dialog',
  imports: [DialogFrameComponent, FormFieldComponent, FormsModule, InputText],
  template: `
    <frontend-dialog-frame withIcons [action]="save">
      <frontend-form-field label="Kategoriename" [error]="name().trim() ? '' : 'Kategoriename ist erforderlich.'">
        <input pInputText autocomplete="off" [(ngModel)]="name" />
      </frontend-form-field>
      <frontend-form-field label="Beschreibung">
        <input pInputText autocomplete="off" [(ngModel)]="description" />
      </frontend-form-field>
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditLearningPathCategoryDialogComponent {
  private readonly categoryService = inject(LearningPathCategoryService);
  private readonly dialogs = inject(Dialogs);
  /** One with an id below 0 is new. */
  private readonly dialog = injectDialog<LearningPathCategory>('No category was given to edit');

  /** None for a new category. */
  private readonly record = this.sharedRecord(this.dialog.data);
  protected readonly name = signal(this.dialog.data.name);
  protected readonly description = signal(this.dialog.data.description);

  protected readonly save = action(() => this.saveCategory(), {
    failure: 'Die Kategorie konnte nicht gespeichert werden.',
    done: () => this.dialog.close(),
  });

  constructor() {
    const { name, description } = this.dialog.data;
    protectChanges(() => this.name() !== name || this.description() !== description);
  }

  private saveCategory(): Observable<unknown> {
    const values = { name: this.name().trim(), description: this.description() };
    return this.record ? this.record.save(values) : this.categoryService.createCategory({ ...this.dialog.data, ...values });
  }

  private sharedRecord(category: LearningPathCategory): SharedRecord<LearningPathCategory> | undefined {
    if (category.id < 0) return undefined;
    const read = () => this.categoryService.getCategoryById(category.id);
    return new SharedRecord(this.dialogs, category, read, (changed) => this.categoryService.updateCategory(category.id, changed));
  }
}
