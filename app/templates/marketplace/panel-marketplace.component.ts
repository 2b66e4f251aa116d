/*
 * Ties the categories, the search, the grid and the detail window together by signals. Category
 * and search text form a filter; when it changes, the page goes back to 1, and both the panels and
 * their count are loaded again. The page size is set from a measurement and concerns the panels
 * only. Imports run through `PanelImport`, which is provided here, so that its state belongs to
 * this screen. Failures are told by toasts and leave empty values behind, and `reload` tries again
 * what has failed.
 */
import { ChangeDetectionStrategy, Component, type ResourceRef, computed, effect, inject, linkedSignal, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { type MonoTypeOperatorFunction, map, tap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { PackageDownloadService } from '../../core/media/files/package-download.service';
import type { MarketplaceCategory } from '../../model/marketplace/marketplace-category';
import type { MarketplaceTemplate } from '../../model/marketplace/marketplace-template';
import { MarketplaceCategorySelectionComponent } from './marketplace-category-selection.component';
import { MarketplaceDetailViewComponent } from './marketplace-detail-view.component';
import { MarketplaceHeaderComponent } from './marketplace-header.component';
import { MarketplacePanelGridComponent } from './marketplace-panel-grid.component';
import { PanelImport } from './panel-import';
import { PanelMarketplaceService } from './panel-marketplace.service';

/** Ready-made panels to look through and to bring to the own boards. */
@Component({
  selector: 'frontend-panel-marketplace',
  imports: [
    MarketplaceCategorySelectionComponent,
    MarketplaceDetailViewComponent,
    MarketplaceHeaderComponent,
    MarketplacePanelGridComponent,
  ],
  templateUrl: './panel-marketplace.component.html',
  styleUrl: './panel-marketplace.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [PanelImport],
})
export class PanelMarketplaceComponent {
  private readonly panelMarketplace = inject(PanelMarketplaceService);
  private readonly packageDownloadService = inject(PackageDownloadService);
  private readonly panelImport = inject(PanelImport);
  private readonly toastService = inject(ToastService);

  protected readonly selectedCategory = signal<MarketplaceCategory | undefined>(undefined);
  protected readonly searchQuery = signal<string | undefined>(undefined);
  /** 0 until the grid knows its size. */
  protected readonly pageSize = signal(0);
  /**
   * Made anew when the category or the search changes, but not when a page is turned. The current
   * page, the panels and the count all hang on it.
   */
  private readonly filter = computed(() => ({ categoryId: this.selectedCategory()?.id, searchQuery: this.searchQuery() }));
  /** From 1. What is found begins on its first page. */
  protected readonly currentPage = linkedSignal({ source: this.filter, computation: () => 1 });

  protected readonly categories = rxResource({
    stream: () => this.panelMarketplace.getCategoryRoots(true).pipe(this.tellFailure('Die Kategorien konnten nicht geladen werden')),
  });
  /**
   * `hasValue` is asked first, because reading the value of a failed resource can throw.
   */
  protected readonly rootCategories = computed(() => (this.categories.hasValue() ? this.categories.value() : []));
  protected readonly categoryMap = computed(
    () => new Map(this.panelMarketplace.flattenCategories(this.rootCategories()).map((category) => [category.id, category])),
  );

  protected readonly panelPage = rxResource({
    // Filter and page are read together, and the page is derived from the filter. Whoever searches
    // on page 4 therefore gets page 1 of the new result at once, without a request for its page 4.
    params: () => ({ ...this.filter(), page: this.currentPage(), pageSize: this.pageSize() }),
    stream: ({ params: { categoryId, searchQuery, page, pageSize } }) =>
      this.panelMarketplace
        .getPanels(categoryId, searchQuery, true, page, pageSize)
        .pipe(this.tellFailure('Die Tasten konnten nicht geladen werden')),
  });
  protected readonly panels = latest<MarketplaceTemplate[]>(this.panelPage, []);
  /**
   * Takes the filter alone as its parameters, so turning pages or resizing doesn't count again.
   * Its failure is told by the effect in the constructor.
   */
  private readonly panelCount = rxResource({
    params: this.filter,
    stream: ({ params: { categoryId, searchQuery } }) => this.panelMarketplace.getPanelCount(categoryId, searchQuery, true),
  });
  protected readonly totalPanelCount = latest(this.panelCount, -1);
  /** Its window stays open when the page below it changes, as when a tablet is turned. */
  protected readonly selectedPanel = signal<MarketplaceTemplate | undefined>(undefined);

  /**
   * The import gives no value of its own; mapping it to the panel lets `done` name the panel in
   * its message.
   */
  protected readonly importing = action((panel: MarketplaceTemplate) => this.panelImport.run(panel).pipe(map(() => panel)), {
    failure: (_error, { name }) => ({ summary: 'Fehlgeschlagen', detail: `Taste "${name}" konnte nicht importiert werden` }),
    done: ({ name }) => this.toastService.success('Erfolgreich', `Taste "${name}" wurde erfolgreich importiert`),
  });

  constructor() {
    // A panel without a place would be left behind.
    protectChanges(() => this.panelImport.isUnplaced());
    effect(() => {
      // The status is a signal, too: if the count fails while the panels are still loading, the
      // effect runs again once they are there, and tells it then.
      const error = this.panelCount.error();
      // Where the panels are missing, too, one message is enough.
      if (error && this.panelPage.status() === 'resolved')
        showFailure(this.toastService, 'Die Anzahl an Tasten konnte nicht geladen werden', error);
    });
  }

  protected onImportPanel(panel: MarketplaceTemplate): void {
    this.importing.run(panel);
  }

  protected downloadPanelKsp({ id, name }: MarketplaceTemplate): void {
    this.panelMarketplace.getPanelKsp(id).subscribe({
      next: (blob) => this.packageDownloadService.downloadPackage({ blob, name }),
      error: (error: unknown) => showFailure(this.toastService, `Taste "${name}" konnte nicht heruntergeladen werden`, error),
    });
  }

  /** What somebody was looking at stays in sight when the window gets another size. */
  protected changePageSize(pageSize: number): void {
    // Has to be worked out before the size changes. On page 3 with 10 panels each, the first has
    // index 20; with 6 each, floor(20 / 6) + 1 gives page 4, which holds 18 to 23. At the start
    // the size is 0, which gives page 1. The new size must be above 0.
    const first = (this.currentPage() - 1) * this.pageSize();
    this.pageSize.set(pageSize);
    this.currentPage.set(Math.floor(first / pageSize) + 1);
  }

  protected reload(): void {
    // What has loaded well is left as it is.
    for (const resource of [this.categories, this.panelPage, this.panelCount]) if (resource.error()) resource.reload();
  }

  private tellFailure<T>(detail: string): MonoTypeOperatorFunction<T> {
    // `tap` lets the error pass on after the message, so the resource still ends in its error
    // state, which `reload` looks for.
    return tap({ error: (error: unknown) => showFailure(this.toastService, detail, error) });
  }
}

/** The former value stays while the next one is on its way; a failure leaves nothing. */
function latest<T>(resource: ResourceRef<T | undefined>, nothing: T) {
  return linkedSignal<ResourceRef<T | undefined>, T>({
    // The source never changes. What makes the computation run again are the resource's own
    // signals that it reads; a linked signal is used because it hands over its previous value.
    source: () => resource,
    computation: (_resource, previous) => {
      if (resource.hasValue()) return resource.value() as T;
      // While page 2 is loading, the panels of page 1 stay. After a failure nothing is loading any
      // more, so the list becomes empty and the count -1. On the very first load there is no
      // previous value yet.
      return resource.isLoading() && previous ? previous.value : nothing;
    },
  }).asReadonly();
}
