import type {
  LearningPathAllocationCreateRequest,
  LearningPathAllocationRecord,
} from '../../app/model/mappers/records/learning-path-allocation.record';
import type {
  LearningPathAnswer,
  LearningPathCategoryRecord,
  LearningPathRecord,
  LearningPathRequest,
  LearningUnitRecord,
} from '../../app/model/mappers/records/learning-path.record';
import type { MetaRecord } from '../../app/model/mappers/records/meta.record';
import { type Asker, isStaff } from '../people/access';
import type { Store } from '../store/store';

export interface StoredPath extends LearningPathRecord {
  meta: NonNullable<LearningPathAnswer['meta']>;
  isDeleted: boolean;
}

/** A path on the board of a participant. */
export interface StoredAllocation extends LearningPathAllocationCreateRequest {
  id: number;
  meta: MetaRecord;
}

/** Learning paths, and where they lie. */
export class LearningPaths {
  readonly paths;
  readonly categories;
  readonly allocations;
  private readonly units;
  private readonly events;
  private readonly actions;

  constructor(store: Store) {
    this.paths = store.records<StoredPath>('learning paths');
    this.categories = store.records<LearningPathCategoryRecord>('learning path categories');
    this.allocations = store.records<StoredAllocation>('learning path allocations');
    // Only their numbers: they are stored with their path.
    this.units = store.records('learning units');
    this.events = store.records('learning unit events');
    this.actions = store.records('learning actions');
  }

  /** What a path sends to others, with their addresses and the keys to their systems, concerns staff only. */
  answer({ meta, isDeleted: _, ...data }: StoredPath, asker: Asker): LearningPathAnswer {
    return { data: isStaff(asker) ? data : { ...data, actions: [] }, meta };
  }

  /** What lies on a board: for a participant only his own. */
  onBoard(gridId: number, asker: Asker): LearningPathAllocationRecord[] {
    const paths = new Map<number, StoredPath | undefined>(); // the same few, for many people
    const pathOf = (id: number) => paths.get(id) ?? paths.set(id, this.paths.get(id)).get(id);
    return this.allocations
      .where('gridId', gridId)
      .filter(({ studentGuid }) => isStaff(asker) || studentGuid === asker.id)
      .flatMap((allocation) => this.allocationRecord(allocation, asker, pathOf(allocation.learningPathId)) ?? []);
  }

  /** Nothing while the path lies in the recycle bin. */
  allocationRecord(
    { learningPathId, meta: _, ...allocation }: StoredAllocation,
    asker: Asker,
    path = this.paths.get(learningPathId),
  ): LearningPathAllocationRecord | undefined {
    return path && !path.isDeleted ? { ...allocation, learningPath: this.answer(path, asker) } : undefined;
  }

  /** Those that hold the panel or the learning path as a unit. */
  withUnit(isWanted: (unit: LearningUnitRecord) => boolean): StoredPath[] {
    return this.paths.all().filter(({ units }) => units.some(isWanted));
  }

  /** What was sent, as it is answered: new parts get their ids, also where others speak of them. */
  fromRequest(request: LearningPathRequest): Pick<StoredPath, 'name' | 'description' | 'categories' | 'units' | 'actions'> {
    const { name, description, categories } = request;
    const unitIds = new Map(request.units.map(({ id }) => [id, id < 0 ? this.units.nextId() : id]));
    const actionIds = new Map(request.actions.map(({ id }) => [id, id < 0 ? this.actions.nextId() : id]));
    const stored = (ids: Map<number, number>, id: number | null | undefined) => (id == null ? null : (ids.get(id) ?? null));
    return {
      name,
      description,
      categories,
      units: request.units.map(({ id, displayMeta, parent, events, ...unit }) => ({
        ...unit,
        id: unitIds.get(id) ?? id,
        parent: stored(unitIds, parent),
        displayPosition: displayMeta,
        events: events.map(({ id: eventId, eventType: type, targetId, conditions }) => ({
          id: eventId && eventId > 0 ? eventId : this.events.nextId(),
          type,
          targetId: type === 'completion' ? null : stored(type === 'unit-unlock' ? unitIds : actionIds, targetId),
          conditions,
        })),
      })),
      actions: request.actions.map(({ id, certificateData, ...action }) => ({
        ...action,
        id: actionIds.get(id) ?? id,
        certificateData: certificateData && {
          templateId: certificateData.templateId,
          mailAdresses: certificateData.mailAdresses,
          unitIds: certificateData.units.flatMap((unitId) => unitIds.get(unitId) ?? []),
        },
      })),
    };
  }
}
