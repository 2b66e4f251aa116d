/*
 * Asks the core service for marketplace categories and panels, and turns the records into models
 * in which missing lists are empty and picture ids have become addresses. Filters run through
 * filterOf and then params, so that the list and the count are narrowed alike. An import goes on
 * to PanelService: it posts first, then loads the new panel by the id that came back. The service
 * keeps no results, and each call builds a new observable.
 */
import { HttpParams } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, map, of, switchMap, throwError } from 'rxjs';
import { PanelService } from '../../core/boards/panel.service';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import type { Panel } from '../../model/board/panel';
import type { MarketplaceCategoryRecord, MarketplaceTemplateRecord } from '../../model/mappers/records/marketplace.record';
import type { MarketplaceCategory } from '../../model/marketplace/marketplace-category';
import type { MarketplaceTemplate } from '../../model/marketplace/marketplace-template';

/** Reads the marketplace of ready-made panels. */
@Injectable({ providedIn: 'root' })
export class PanelMarketplaceService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly panelService = inject(PanelService);

  getCategoryRoots(onlyWithAccess?: boolean): Observable<MarketplaceCategory[]> {
    return this.coreHttpService
      .get<MarketplaceCategoryRecord[]>('panel-marketplace/categories/roots', params({ onlyWithAccess }))
      .pipe(map((records) => records.map((record) => this.toCategory(record))));
  }

  /** Every category once: the last root first, each followed by all that lies in it. */
  flattenCategories(categories: readonly MarketplaceCategory[]): MarketplaceCategory[] {
    // A stack of what is still to be visited, copied because pop would otherwise empty the
    // caller's list.
    const open = [...categories];
    const flat: MarketplaceCategory[] = [];
    for (let category = open.pop(); category; category = open.pop()) {
      flat.push(category);
      // Reversed, so that pop takes the first child next: A with A1 and A2 gives A, A1, A2. The
      // inner copy is needed because reverse changes an array in place.
      open.push(...[...category.categories].reverse());
    }
    return flat;
  }

  /** @param page from 1; counts only together with a size */
  getPanels(
    categoryId?: number,
    searchQuery?: string,
    onlyWithAccess?: boolean,
    page?: number,
    pageSize?: number,
  ): Observable<MarketplaceTemplate[]> {
    // Nothing fits on such a page, so the empty list comes without a request.
    if (pageSize === 0) return of([]);
    // Page 2 without a size sends neither value, and the same holds for a size without a page.
    const paging = page !== undefined && pageSize !== undefined ? { page, pageSize } : {};
    return this.coreHttpService
      .get<MarketplaceTemplateRecord[]>(
        'panel-marketplace/panels',
        params({ ...filterOf(categoryId, searchQuery, onlyWithAccess), ...paging }),
      )
      .pipe(map((records) => records.map((record) => this.toTemplate(record))));
  }

  /**
   * Takes the same filters as getPanels but no paging, so it counts the matches across all pages.
   */
  getPanelCount(categoryId?: number, searchQuery?: string, onlyWithAccess?: boolean): Observable<number> {
    return this.coreHttpService.getBasic<number>(
      'panel-marketplace/panels/count',
      params(filterOf(categoryId, searchQuery, onlyWithAccess)),
    );
  }

  /** Has a panel made of one that is offered. It isn't on a board that people see yet. */
  importPanel(id: number): Observable<Panel> {
    // A failed post goes straight to the caller. The catchError sits inside switchMap because
    // taking the panel away needs its id, which is known only once the post has answered.
    return this.coreHttpService.postData<number>(`panel-marketplace/panels/${id}/insert`, null).pipe(
      switchMap((panelId) =>
        this.panelService.getById(panelId).pipe(
          catchError((error: unknown) => {
            this.panelService.takeAway(panelId); // nobody else knows of it
            return throwError(() => error);
          }),
        ),
      ),
    );
  }

  getPanelKsp(id: number): Observable<Blob> {
    return this.coreHttpService.getBinary(`panel-marketplace/panels/${id}/ksp`);
  }

  /**
   * Calls itself for the children, so the whole tree is converted in one go. Missing children
   * become an empty list, which flattenCategories relies on when it spreads them.
   */
  private toCategory({ id, name, parentCategoryId, categories, iconPictureId }: MarketplaceCategoryRecord): MarketplaceCategory {
    return {
      id,
      name,
      parentCategoryId,
      categories: (categories ?? []).map((each) => this.toCategory(each)),
      iconPictureId: iconPictureId ? this.pictureUrl(iconPictureId) : undefined,
    };
  }

  private toTemplate(record: MarketplaceTemplateRecord): MarketplaceTemplate {
    // These three can be null in a record. They are replaced after the spread below, as later
    // properties win over earlier ones.
    const { previewPictureIds, tags, categoryIds } = record;
    return {
      ...record,
      previewPictureIds: (previewPictureIds ?? []).map((id) => this.pictureUrl(id)),
      tags: tags ?? [],
      categoryIds: categoryIds ?? [],
    };
  }

  private pictureUrl(id: string): string {
    return `${this.coreHttpService.MarketplacePictureUrl}/${id}`;
  }
}

function filterOf(categoryId?: number, searchQuery?: string, onlyWithAccess?: boolean) {
  // Compared with undefined rather than tested for truth, so a category id of 0 still filters.
  const category = categoryId === undefined ? {} : { categoryId, includePanelsFromSubCategories: true };
  // NFC makes an "ä" typed as one character and one put together from "a" and a combining mark the
  // same query.
  return { ...category, searchQuery: searchQuery?.trim().normalize('NFC'), onlyWithAccess };
}

/** An empty text is sent, too: it has been searched for. */
function params(values: Record<string, string | number | boolean | undefined>): HttpParams {
  // Only undefined is dropped: false, 0 and an empty text are sent.
  const given = Object.entries(values).flatMap(([name, value]) => (value === undefined ? [] : [[name, value] as const]));
  return new HttpParams({ fromObject: Object.fromEntries(given) });
}
