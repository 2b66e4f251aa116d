/*
 * Turns nested categories into tree nodes, and keeps the tree's selection in line with the
 * `selectedCategory` model. That model is the only record of the choice: the nodes are derived
 * from the categories, and the selected node is looked up among them. A choice in the tree and the
 * button for everything both go through `select`, which sets the model and closes the list. After
 * a failure a message takes the place of the tree, and its retry is passed on to the parent.
 */
import { ChangeDetectionStrategy, Component, computed, input, model, output, signal } from '@angular/core';
import { PrimeTemplate, type TreeNode } from 'primeng/api';
import { Tree } from 'primeng/tree';
import type { MarketplaceCategory } from '../../model/marketplace/marketplace-category';
import { LoadStateComponent } from '../../shell/loading/load-state.component';
import { SecureSrcDirective } from '../../shell/pictures/secure-src.directive';

/** The categories as a tree; where there is little room, it opens by a button. */
@Component({
  selector: 'frontend-panel-marketplace-category-selection',
  imports: [LoadStateComponent, PrimeTemplate, SecureSrcDirective, Tree],
  template: `
    <button type="button" class="opener" [attr.aria-expanded]="isOpen()" (click)="isOpen.set(!isOpen())">
      {{ selectedCategory()?.name ?? everything }}
      <span aria-hidden="true" [class]="isOpen() ? 'custom-icon-chevron-up' : 'custom-icon-chevron-down'"></span>
    </button>
    <div class="choice" [class.open]="isOpen()">
      <button type="button" class="everything" [attr.aria-pressed]="!selectedCategory()" (click)="select(undefined)">{{
        everything
      }}</button>
      @if (hasFailed()) {
        <frontend-load-state state="failed" text="Die Kategorien konnten nicht geladen werden." (retry)="retry.emit()" />
      } @else {
        <p-tree
          ariaLabel="Kategorien"
          scrollHeight="flex"
          selectionMode="single"
          [loading]="isLoading()"
          [value]="nodes()"
          [selection]="selectedNode()"
          (selectionChange)="select($event)"
        >
          <ng-template pTemplate="default" let-node>
            <span class="entry">
              @if (node.data.iconPictureId; as icon) {
                <img alt="" [secureSrc]="icon" />
              }
              {{ node.label }}
            </span>
          </ng-template>
        </p-tree>
      }
    </div>
  `,
  styleUrl: './marketplace-category-selection.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MarketplaceCategorySelectionComponent {
  readonly rootCategories = input.required<readonly MarketplaceCategory[]>();
  readonly isLoading = input(false);
  readonly hasFailed = input(false);
  readonly retry = output<void>();
  readonly selectedCategory = model<MarketplaceCategory>();

  protected readonly everything = 'Alle Tasten';
  protected readonly isOpen = signal(false);
  protected readonly nodes = computed(() => this.rootCategories().map(toNode));
  /**
   * Looked up again whenever the nodes are made anew, so the tree gets a node of its present list.
   * It is `null` when nothing is chosen, or when the chosen category isn't among the nodes.
   */
  protected readonly selectedNode = computed(() => find(this.nodes(), this.selectedCategory()) ?? null);

  protected select(selection: TreeNode<MarketplaceCategory> | TreeNode<MarketplaceCategory>[] | null | undefined): void {
    // Brings all shapes down to one node: a single node is wrapped and comes out again, an array
    // gives its first, and null or undefined becomes `[[]].flat()`, which is empty. No node means
    // no category, and so everything.
    const [node] = [selection ?? []].flat();
    this.selectedCategory.set(node?.data);
    this.isOpen.set(false);
  }
}

/**
 * Goes down through all levels. The category itself is kept as `data`, which `select` reads and
 * `find` compares.
 */
function toNode(category: MarketplaceCategory): TreeNode<MarketplaceCategory> {
  return { key: String(category.id), label: category.name, data: category, children: category.categories.map(toNode) };
}

/**
 * Searches depth first and compares by identity, not by id: another object with the same id isn't
 * found. Without `wanted` nothing matches, as each node from `toNode` carries a category.
 */
function find(nodes: TreeNode<MarketplaceCategory>[], wanted?: MarketplaceCategory): TreeNode<MarketplaceCategory> | undefined {
  for (const node of nodes) {
    const found = node.data === wanted ? node : find(node.children ?? [], wanted);
    if (found) return found;
  }
  return undefined;
}
