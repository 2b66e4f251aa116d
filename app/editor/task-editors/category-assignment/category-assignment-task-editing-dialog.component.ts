/*
 * Edits a category assignment task through one draft, which holds all of its state. The columns
 * and the problem are computed from the draft's task, while the methods change its content in
 * place and then have the draft tell of it. Items refer to their category by its position in the
 * list, so removing a category is left to a function that keeps these numbers right.
 */
import { ChangeDetectionStrategy, Component, Injector, afterNextRender, computed, inject } from '@angular/core';
import { Button } from 'primeng/button';
import { injectDialog } from '../../../core/dialogs/dialogs';
import type { ContentRequests } from '../../../model/editor/content-requests';
import type { TaskMediaRecord } from '../../../model/mappers/records/task.record';
import {
  createCategory,
  createCategoryAssignmentTask,
  createCategoryItem,
} from '../../../editing/content-kinds/category-assignment/category-assignment-kind';
import { CategoryAssignmentTaskService } from '../../../editing/content-kinds/category-assignment/category-assignment-task.service';
import { PointsFieldComponent } from '../frame/points-field.component';
import { TaskEditorFrameComponent } from '../frame/task-editor-frame.component';
import { TaskContentEditingPanelComponent } from '../parts/task-content-editing-panel.component';
import { TaskPartToolsComponent } from '../parts/task-part-tools.component';
import { TaskDraft } from '../task-draft';
import type { TaskEditorData } from '../task-editors';
import { categoryProblem, removeBlankEntries, removeCategory } from './category-changes';

type Task = ContentRequests['CategoryAssignmentTaskContent'];

const MOST_CATEGORIES = 4;

/** Staff build categories and, below each, the items that belong to it. */
@Component({
  selector: 'frontend-category-assignment-task-editing-dialog',
  imports: [Button, PointsFieldComponent, TaskContentEditingPanelComponent, TaskEditorFrameComponent, TaskPartToolsComponent],
  templateUrl: './category-assignment-task-editing-dialog.component.html',
  styleUrl: './category-assignment-task-editing-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CategoryAssignmentTaskEditingDialogComponent {
  protected readonly draft = new TaskDraft<Task>(
    injectDialog<TaskEditorData<Task>>().data,
    createCategoryAssignmentTask,
    inject(CategoryAssignmentTaskService),
  );
  /**
   * Groups the flat list of items by category: the second column gets those with categoryIndex 1,
   * in the order they have in the list. A category without items gets an empty column.
   */
  protected readonly columns = computed(() => {
    const { categories, itemsToAssign } = this.draft.task();
    return categories.map((category, index) => ({
      category,
      items: itemsToAssign.filter(({ categoryIndex }) => categoryIndex === index),
    }));
  });
  protected readonly problem = computed(() => categoryProblem(this.draft.task()));
  protected readonly mostCategories = MOST_CATEGORIES;
  private readonly injector = inject(Injector);
  /**
   * An arrow function, so that `this` still holds when it is handed on and called from elsewhere.
   * It only tidies up and never keeps the task from being finished.
   */
  protected readonly prepare = (): boolean => {
    removeBlankEntries(this.draft);
    return true;
  };

  protected addCategory(): void {
    const { categories } = this.draft.content;
    // Numbered by how many there are: after two categories comes "Kategorie 3".
    categories.push(createCategory(`Kategorie ${categories.length + 1}`));
    // Signals don't notice a push into an existing array, so the draft has to be told.
    this.draft.changed();
  }

  protected removeCategory(category: TaskMediaRecord): void {
    removeCategory(this.draft, category);
  }

  /** It appears at the end of a list that may be longer than its place. */
  protected addItem(categoryIndex: number, list: HTMLElement): void {
    this.draft.content.itemsToAssign.push(createCategoryItem(categoryIndex));
    this.draft.changed();
    // The new element is in the list only after the next rendering. The injector is passed because
    // an event handler runs outside an injection context.
    afterNextRender(() => list.lastElementChild?.scrollIntoView({ block: 'nearest' }), { injector: this.injector });
  }

  protected removeItem(item: TaskMediaRecord): void {
    this.draft.removePart(item, this.draft.content.itemsToAssign as TaskMediaRecord[]);
  }
}
