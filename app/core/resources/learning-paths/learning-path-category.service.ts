/*
 * Reads the flat list of category records, links it into a tree and sends changes to the server.
 * Each category in the tree holds its parent as well as its children, so the objects form cycles,
 * and requests carry only the parent's id. The whole tree goes through a cache, while a single
 * category is looked up in a fresh reading. Successful changes invalidate the cache, so that the
 * next reader gets the new tree.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, finalize, map, tap } from 'rxjs';
import type { LearningPathCategory } from '../../../model/learning-paths/learning-path';
import type {
  LearningPathCategoryAnswer,
  LearningPathCategoryRecord,
  LearningPathCategoryRequest,
} from '../../../model/mappers/records/learning-path.record';
import { mapToVoid } from '../../platform/cache/map-to-void';
import { ValueCache } from '../../platform/cache/value-cache';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { foundBy } from '../../platform/http/found-by';

const baseUrl = 'learningpath/learning-path-category';

/** The tree of categories by which staff sort learning paths. */
@Injectable({ providedIn: 'root' })
export class LearningPathCategoryService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly categories = new ValueCache<LearningPathCategory[]>(60);

  /** The top-level categories. */
  getAllCategories(): Observable<LearningPathCategory[]> {
    return this.categories.get(this.readTree());
  }

  /** As it is stored now. */
  getCategoryById(id: number): Observable<LearningPathCategory> {
    // Flattened first, because the category may lie at any depth.
    return this.readTree().pipe(
      map((tree) => this.flattenCategories(tree)),
      foundBy((category) => category.id === id),
    );
  }

  private readTree(): Observable<LearningPathCategory[]> {
    return this.coreHttpService.getAll<LearningPathCategoryAnswer[]>(baseUrl).pipe(
      map((answer) =>
        categoriesBelow(
          undefined,
          answer.map(({ data }) => data),
        ),
      ),
    );
  }

  /** The given ones, then all below each of them. */
  flattenCategories(tree: readonly LearningPathCategory[]): LearningPathCategory[] {
    // For A with child A1, which has child A2, and B with child B1, the result is A, B, A1, A2,
    // B1.
    return [...tree, ...tree.flatMap(descendants)];
  }

  createCategory(category: LearningPathCategory): Observable<LearningPathCategory> {
    const readAnew = () => this.categories.invalidate(); // it may be there although its answer got lost
    // The returned category is built from the answer's record alone, so its parentCategory isn't
    // set; its place in the tree shows when the categories are read again.
    return this.coreHttpService.postData<LearningPathCategoryAnswer>(baseUrl, toRequest(category)).pipe(
      map(({ data }) => fromRecord(data)),
      tap({ next: readAnew, error: readAnew }),
    );
  }

  updateCategory(id: number, category: LearningPathCategory): Observable<void> {
    return this.coreHttpService.putData(`${baseUrl}/${id}`, toRequest(category)).pipe(
      mapToVoid(),
      tap(() => this.categories.invalidate()),
    );
  }

  deleteCategory(id: number): Observable<void> {
    return this.coreHttpService.delete(`${baseUrl}/${id}`).pipe(
      mapToVoid(),
      // Also when it fails: somebody else may have deleted it.
      finalize(() => this.categories.invalidate()),
    );
  }
}

function descendants({ subCategories }: LearningPathCategory): LearningPathCategory[] {
  // Puts each category right before its own descendants.
  return subCategories.flatMap((category) => [category, ...descendants(category)]);
}

/** Those directly below a category, with all below them. A category whose parent is missing belongs nowhere. */
function categoriesBelow(
  parentCategory: LearningPathCategory | undefined,
  records: readonly LearningPathCategoryRecord[],
): LearningPathCategory[] {
  // At the top level parentCategory is undefined, and "?? undefined" makes a null parent id match
  // it too. With records 1 (parent null), 2 (parent 1) and 3 (parent 9), the first call keeps 1,
  // the call below 1 keeps 2, and 3 is never reached.
  return records
    .filter(({ parentCategoryId }) => (parentCategoryId ?? undefined) === parentCategory?.id)
    .map((record) => {
      // The object must exist before its children, as they point back to it. That is why
      // subCategories is filled afterwards, in place.
      const category = { ...fromRecord(record), parentCategory };
      category.subCategories.push(...categoriesBelow(category, records));
      return category;
    });
}

function fromRecord({ id, name, description }: LearningPathCategoryRecord): LearningPathCategory {
  // The arrays must be new for each record, since categoriesBelow pushes into subCategories.
  return { id, name, description, members: [], subCategories: [] };
}

function toRequest({ name, description, parentCategory }: LearningPathCategory): LearningPathCategoryRequest {
  return { name, description, parentCategoryId: parentCategory?.id };
}
