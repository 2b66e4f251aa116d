import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, defer, forkJoin, map, of, tap } from 'rxjs';
import { type QuestionContent, createTextQuestionContent } from '../../../model/contents/question-content';
import type {
  LearningPath,
  LearningPathCategory,
  LearningUnit,
  LearningUnitEvent,
  Named,
} from '../../../model/learning-paths/learning-path';
import {
  fromLearningPathResponse,
  toCreateLearningPathRequest,
  toUpdateLearningPathRequest,
} from '../../../model/mappers/learning-path.mapper';
import { fromQuestionContentDto, trimQuestionPicture } from '../../../model/mappers/question-content.mapper';
import type { LearningPathAnswer } from '../../../model/mappers/records/learning-path.record';
import type { QuestionContentRecord, QuestionContentRequest } from '../../../model/mappers/records/media.record';
import { mapToVoid } from '../../platform/cache/map-to-void';
import { IdCache } from '../../platform/cache/id-cache';
import { ValueCache } from '../../platform/cache/value-cache';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { LearningActionService } from './learning-action.service';
import { LearningPathCategoryService } from './learning-path-category.service';
import { LearningUnitService } from './learning-unit.service';

const baseUrl = 'learningpath/learning-path';

/** The learning paths that need a panel. */
export interface PanelUnitRequirements {
  /** Those in the recycle bin. */
  deleted: { name: string }[];
}

/** Learning paths, as the core service keeps them. */
@Injectable({ providedIn: 'root' })
export class LearningPathService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly categoryService = inject(LearningPathCategoryService);
  private readonly actionService = inject(LearningActionService);
  private readonly unitService = inject(LearningUnitService);
  private readonly paths = new ValueCache<LearningPathAnswer[]>(60);
  private readonly deletedPaths = new ValueCache<LearningPathAnswer[]>(60);
  /** Boards may hold many paths with the same content. */
  private readonly panelContents = new IdCache<QuestionContent>(60);

  /** @param readAnew where it matters what colleagues have changed in the last minute */
  getLearningPaths(readAnew = false): Observable<LearningPath[]> {
    return this.withNames(() => {
      if (readAnew) this.paths.invalidate();
      return this.paths.get(this.coreHttpService.getAll(baseUrl));
    });
  }

  /** Those in the recycle bin. */
  getDeletedLearningPaths(): Observable<LearningPath[]> {
    return this.withNames(() => this.deletedPaths.get(this.coreHttpService.getAll(`${baseUrl}/deleted`)), true);
  }

  /** @param categoryTree the top-level categories */
  getLearningPathById(id: number, categoryTree: readonly LearningPathCategory[], templates: Named[]): Observable<LearningPath> {
    const categories = this.categoryService.flattenCategories(categoryTree);
    return this.coreHttpService
      .get<LearningPathAnswer>(`${baseUrl}/${id}`)
      .pipe(map((answer) => fromLearningPathResponse(answer, categories, templates)));
  }

  createLearningPath(path: LearningPath): Observable<LearningPath> {
    const readAnew = () => this.paths.invalidate(); // it may be there although its answer got lost
    const templates = path.actions.flatMap(({ certificateAction }) => certificateAction?.certificate ?? []);
    return this.coreHttpService.postData<LearningPathAnswer>(baseUrl, toCreateLearningPathRequest(path)).pipe(
      tap({ next: readAnew, error: readAnew }),
      map((answer) => fromLearningPathResponse(answer, path.categories, templates)),
    );
  }

  updateLearningpath(path: LearningPath): Observable<void> {
    return this.afterwards(this.coreHttpService.putData(`${baseUrl}/${path.id}`, toUpdateLearningPathRequest(path)), this.paths);
  }

  /** Stores what shows the path as a tile. */
  putLearningPathPanel(id: number, content: QuestionContentRequest): Observable<void> {
    return this.afterwards(this.coreHttpService.putData(`${baseUrl}/${id}/panel`, trimQuestionPicture(content)), this.paths);
  }

  /** Moves the path to the recycle bin. */
  deleteLearningPath(id: number): Observable<void> {
    return this.afterwards(this.coreHttpService.delete(`${baseUrl}/${id}`), this.paths, this.deletedPaths);
  }

  fullyRemoveLearningPath(id: number): Observable<void> {
    return this.afterwards(this.coreHttpService.delete(`${baseUrl}/${id}/remove`), this.paths, this.deletedPaths);
  }

  restoreLearningPath(id: number): Observable<void> {
    return this.afterwards(this.coreHttpService.postData(`${baseUrl}/${id}/restore`, null), this.paths, this.deletedPaths);
  }

  getPanelUnitRequirements(panelId: number): Observable<PanelUnitRequirements> {
    return this.coreHttpService.get(`learningpath/learning-unit/required-panel/${panelId}`);
  }

  /** What shows the path as a tile; its name where it has nothing else. */
  getLearningPathPanelContentOrDefault(path: LearningPath): Observable<QuestionContent> {
    const request = this.getLearningPathPanelContent(path);
    const { displayPanelContentId: id } = path;
    return (id ? this.panelContents.getById(id, request) : request).pipe(
      catchError((error: unknown) => {
        console.error('Error fetching panel content, using default instead.', error);
        return of(createTextQuestionContent(path.name));
      }),
    );
  }

  /** For those who change it: what couldn't be read must not be replaced by the path's name. */
  getLearningPathPanelContent({ displayPanelContentId, name }: LearningPath): Observable<QuestionContent> {
    if (!displayPanelContentId) return of(createTextQuestionContent(name));
    return this.coreHttpService
      .get<QuestionContentRecord>(`contents/simple-common-contents/${displayPanelContentId}`)
      .pipe(map((record) => this.withPictureAddress(fromQuestionContentDto(record, ''))));
  }

  /** A path of its own, not stored yet; what its parts say of each other holds for the copies. */
  copyPath(path: LearningPath): LearningPath {
    const unitIds = new Map<number, number>();
    const actionIds = new Map<number, number>();
    const units = path.units.map((unit) => this.unitService.copyUnit(unit, unitIds));
    const actions = path.actions.map((action) => this.actionService.copyAction(action, actionIds));
    return {
      ...withIds({ ...path, units, actions }, unitIds, actionIds),
      id: -1,
      name: `${path.name} - Kopie`,
      createInformation: undefined,
      lastEditInformation: undefined,
      deleted: false,
    };
  }

  /** A unit that stands for something else now is a new one: nobody has learned that yet. */
  renewUnits(path: LearningPath, before: LearningPath): LearningPath {
    const unitIds = new Map(path.units.map(({ id }) => [id, id]));
    const units = path.units.map((unit) => {
      const former = before.units.find(({ id }) => id === unit.id);
      const isSame = !former || (former.referenceType === unit.referenceType && former.referenceId === unit.referenceId);
      return isSame ? unit : this.unitService.copyUnit(unit, unitIds);
    });
    return withIds({ ...path, units }, unitIds, new Map(path.actions.map(({ id }) => [id, id])));
  }

  /**
   * The paths that may become a unit of the given one: it must not come to contain itself.
   * `invalid` counts those that lead to it, directly or through others.
   */
  filterLearningPathsNotReferencingPath(paths: readonly LearningPath[], pathId: number): { valid: LearningPath[]; invalid: number } {
    const leading = new Set([String(pathId)]);
    let valid = paths.filter(({ id }) => id !== pathId);
    for (let count = 0; count < leading.size;) {
      count = leading.size;
      for (const path of valid) if (referencesAny(path, leading)) leading.add(String(path.id));
      valid = valid.filter(({ id }) => !leading.has(String(id)));
    }
    return { valid, invalid: leading.size - 1 };
  }

  /** The units of a path whose own learning paths contain it, as all paths are now. */
  findUnitsLeadingBack({ id: pathId, units }: LearningPath): Observable<LearningUnit[]> {
    const withPaths = units.filter(({ referenceType }) => referenceType === 'learningpath');
    if (!withPaths.length) return of([]);
    return this.withNames(() => this.coreHttpService.getAll(baseUrl)).pipe(
      map((paths) => {
        const { valid } = this.filterLearningPathsNotReferencingPath(paths, pathId);
        const leading = new Set(paths.filter((path) => !valid.includes(path)).map(({ id }) => String(id)));
        return withPaths.filter(({ referenceId }) => leading.has(referenceId));
      }),
    );
  }

  isUsedInOtherPathsAsUnit({ id }: LearningPath, paths: readonly LearningPath[]): boolean {
    return paths.some((path) => referencesAny(path, new Set([String(id)])));
  }

  /** Categories and templates may have been renamed since the paths were read. */
  private withNames(read: () => Observable<LearningPathAnswer[]>, areDeleted = false): Observable<LearningPath[]> {
    return defer(() => forkJoin([this.categoryService.getAllCategories(), this.actionService.getCertificateTemplates(), read()])).pipe(
      map(([tree, templates, answer]) => {
        const categories = this.categoryService.flattenCategories(tree);
        return answer.map((path) => fromLearningPathResponse(path, categories, templates, areDeleted));
      }),
    );
  }

  /** What was read before the change is read anew after it. */
  private afterwards(change: Observable<unknown>, ...outdated: ValueCache<LearningPathAnswer[]>[]): Observable<void> {
    return change.pipe(
      tap(() => [this.panelContents, ...outdated].forEach((cache) => cache.invalidate())),
      mapToVoid(),
    );
  }

  /** The service may name a stored picture by its id alone; displays need its address. */
  private withPictureAddress(content: QuestionContent): QuestionContent {
    const { pictureContent } = content;
    if (!pictureContent?.filePath || /^\w+:/.test(pictureContent.filePath)) return content;
    return { ...content, pictureContent: { ...pictureContent, filePath: `${this.coreHttpService.PictureUrl}/${pictureContent.filePath}` } };
  }
}

/** What the parts of a path say of each other, with the ids that they have now. */
function withIds(path: LearningPath, unitIds: ReadonlyMap<number, number>, actionIds: ReadonlyMap<number, number>): LearningPath {
  const now = (ids: ReadonlyMap<number, number>, id: number | undefined) => (id === undefined ? undefined : ids.get(id));
  const withTarget = (event: LearningUnitEvent): LearningUnitEvent =>
    event.type === 'completion' ? event : { ...event, targetId: now(event.type === 'unit-unlock' ? unitIds : actionIds, event.targetId) };
  return {
    ...path,
    units: path.units.map((unit) => ({ ...unit, parent: now(unitIds, unit.parent), events: unit.events.map(withTarget) })),
    actions: path.actions.map(({ certificateAction, ...action }) => ({
      ...action,
      certificateAction: certificateAction && {
        ...certificateAction,
        units: certificateAction.units.map((unit) => ({ ...unit, id: unitIds.get(unit.id) ?? unit.id })),
      },
    })),
  };
}

function referencesAny({ units }: LearningPath, pathIds: ReadonlySet<string>): boolean {
  return units.some(({ referenceType, referenceId }) => referenceType === 'learningpath' && pathIds.has(referenceId));
}
