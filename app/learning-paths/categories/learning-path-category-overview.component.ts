/*
 * Shows the categories as a tree to choose from, with a menu to add, edit and delete them. Each
 * load gives the same data in two shapes: nested `groups` for the tree, and the flat `categories`,
 * in which `categoryOf` finds the category behind a group. A choice goes that way into
 * `selectedCategory` and returns to the tree as `selectedGroup`. After a change, reloading
 * `groups` renews both shapes.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, model, signal } from '@angular/core';
import type { MenuItem } from 'primeng/api';
import { map, tap } from 'rxjs';
import { Dialogs } from '../../core/dialogs/dialogs';
import { changingResource } from '../../core/platform/changing-resource';
import { LearningPathCategoryService } from '../../core/resources/learning-paths/learning-path-category.service';
import { GroupDeletion } from '../../editing/group-tree/group-deletion';
import { GroupMenuTreeComponent, type TreeGroup } from '../../editing/group-tree/group-menu-tree.component';
import type { LearningPathCategory } from '../../model/learning-paths/learning-path';

/** The categories of learning paths, below one entry that stands for all paths. A menu changes them. */
@Component({
  selector: 'learningpath-learning-path-category-overview',
  imports: [GroupMenuTreeComponent],
  template: `
    <frontend-group-menu-tree
      label="Kategorien"
      failure="Die Kategorien konnten nicht geladen werden."
      [allMemberCaption]="allMemberCaption()"
      [groups]="groups"
      [menu]="entriesOf"
      [selectedGroup]="selectedGroup()"
      (selectedGroupChange)="selectedCategory.set(categoryOf($event) ?? null)"
    />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      min-height: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LearningPathCategoryOverviewComponent {
  private readonly categoryService = inject(LearningPathCategoryService);
  private readonly dialogs = inject(Dialogs);
  private readonly groupDeletion = inject(GroupDeletion);

  readonly allMemberCaption = input('');
  /** None: the paths of all categories, and those without any. */
  readonly selectedCategory = model<LearningPathCategory | null>(null);

  /**
   * Filled by the `tap` below. It is empty until the first load, and until then `categoryOf` finds
   * nothing.
   */
  private readonly categories = signal<readonly LearningPathCategory[]>([]);
  protected readonly groups = changingResource({
    stream: () =>
      this.categoryService.getAllCategories().pipe(
        tap((tree) => this.categories.set(this.categoryService.flattenCategories(tree))),
        map((tree) => tree.map(toGroup)),
      ),
  });
  /**
   * Made from the chosen category itself rather than looked up in the loaded tree, so it doesn't
   * depend on the load being finished.
   */
  protected readonly selectedGroup = computed(() => {
    const category = this.selectedCategory();
    return category ? toGroup(category) : undefined;
  });

  /**
   * An arrow function, because the tree gets it as an input and `this` must stay this component.
   * Without a category, as for the entry of all paths, a new one goes to the top level. Editing
   * and deleting are disabled then, which is what the `category!` below rely on.
   */
  protected readonly entriesOf = (group: TreeGroup | undefined): MenuItem[] => {
    const category = this.categoryOf(group);
    return [
      { label: 'Neue Kategorie', icon: 'custom-icon-add', command: () => this.edit(newCategory(category)) },
      { label: 'Bearbeiten', icon: 'custom-icon-edit', disabled: !category, command: () => this.edit(category!) },
      { label: 'Löschen', icon: 'custom-icon-delete', disabled: !category, command: () => this.delete(category!) },
    ];
  };

  /**
   * Gives `undefined` without a group and for one that isn't in the last load; the template turns
   * that into `null`, the model's value for no choice.
   */
  protected categoryOf(group: TreeGroup | undefined): LearningPathCategory | undefined {
    return this.categories().find(({ id }) => id === group?.id);
  }

  /**
   * Reloads when the dialog's stream completes, whether or not it gave a value. The dialog's own
   * code is only loaded when one is opened.
   */
  private edit(category: LearningPathCategory): void {
    const header = category.id < 0 ? 'Kategorie erstellen' : 'Kategorie bearbeiten';
    this.dialogs
      .open(() => import('./edit-learning-path-category-dialog.component').then((m) => m.EditLearningPathCategoryDialogComponent), {
        header,
        data: category,
        width: '450px',
      })
      .subscribe({ complete: () => this.groups.reload() });
  }

  private delete(category: LearningPathCategory): void {
    // Unlike after editing, a value is needed here for the reload: a deletion that ends without
    // one leaves the tree as it is.
    this.groupDeletion
      .delete(toGroup(category), this.categoryService.deleteCategory(category.id), { one: 'Kategorie', below: 'Unterkategorien' })
      .subscribe(() => this.groups.reload());
  }
}

/** Categories name their parents, too; a tree that is compared must not go round in circles. */
function toGroup({ id, name, description, subCategories }: LearningPathCategory): TreeGroup {
  // Leaving out `parentCategory` is what breaks the circle. The recursion ends at categories whose
  // `subCategories` are empty.
  return { id, name, description, subGroups: subCategories.map(toGroup) };
}

function newCategory(parentCategory: LearningPathCategory | undefined): LearningPathCategory {
  // The id below 0 makes `edit` choose the header for a new category and the dialog create one
  // instead of updating. Without a parent it belongs to the top level.
  return { id: -1, name: '', description: '', members: [], parentCategory, subCategories: [] };
}
