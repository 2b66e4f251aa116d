import { randomUUID } from 'node:crypto';
import type { PathParticipantProgress } from '../../app/model/learning-paths/path-participant-progress';
import type { UnitProgress } from '../../app/model/learning-paths/unit-progress';
import type {
  LearningActionRecord,
  LearningConditionRecord,
  LearningUnitEventRecord,
  LearningUnitRecord,
} from '../../app/model/mappers/records/learning-path.record';
import type { StoredPages } from '../boards/boards';
import { LearningPaths, type StoredPath } from './learning-paths';
import { fullName, type Person } from '../people/people';
import { found } from '../store/refusal';
import type { Store } from '../store/store';
import { Protocols } from '../tasks/protocols';

/** How far somebody has come in a unit. */
interface StoredProgress {
  /** Person and unit. */
  id: string;
  /** Numbers of the pages seen, counted from 1. */
  pages: number[];
  pageCount: number;
  firstSeenAt?: string;
  /** What the best attempt brought; absent: no task was answered. */
  scorePercent?: number;
  /** How often somebody left before the last page. */
  cancelCount?: number;
  /** Decided by staff, whatever was seen. */
  isCompleted: boolean;
}

/** Lasts while somebody has the pages of a learning unit open: one attempt. */
interface Session {
  /** The key that requests carry. */
  id: string;
  personId: string;
  unitIds: number[];
  /** Has the pages; the unit's panel may only link to it. */
  shownPanelId: number;
  /** Numbers of the pages seen. */
  pages: number[];
  /** By content: what the answers brought. */
  points: Record<number, number>;
}

/** Something that happens because of what a person has done in a unit. */
export interface ReachedAction {
  path: StoredPath;
  unit: LearningUnitRecord;
  event: LearningUnitEventRecord;
  action: LearningActionRecord;
}

const unseen = { pages: [], pageCount: 0, isCompleted: false };
const day = 86_400_000;
const tasks = /"(multipleChoice|orderingTask|categoryAssignmentTask|spotTheErrorsTask|labelingTask|h5pTask|openEndedQuestion)Content":\{/;

/** Counts what participants see and answer. To be made anew for each request: it reads the learning paths once. */
export class LearningProgress {
  private readonly learningPaths;
  private readonly sessions;
  private readonly protocols;
  private readonly progresses;
  private readonly pages;
  private readonly people;

  private readonly panelsWithTasks = new Map<number, boolean>();
  /** By person and path. */
  private readonly completedPaths = new Map<string, boolean>();
  private knownPaths?: Map<number, StoredPath>;
  private knownParts?: Map<number, LearningUnitRecord[]>;

  constructor(store: Store) {
    this.learningPaths = new LearningPaths(store);
    this.progresses = store.records<StoredProgress>('learning progress');
    this.pages = store.records<StoredPages>('pages');
    this.people = store.records<Person>('people');
    this.sessions = store.records<Session>('learning sessions');
    this.protocols = new Protocols(store);
  }

  /** By id. */
  private get paths(): Map<number, StoredPath> {
    return (this.knownPaths ??= new Map(this.learningPaths.paths.all().map((path) => [path.id, path])));
  }

  /** The units within a unit. */
  private get partsByUnit(): Map<number, LearningUnitRecord[]> {
    if (!this.knownParts) {
      this.knownParts = new Map();
      for (const { units } of this.paths.values())
        for (const unit of units)
          if (unit.parent != null) this.knownParts.set(unit.parent, [...(this.knownParts.get(unit.parent) ?? []), unit]);
    }
    return this.knownParts;
  }

  /** Opens an attempt; gives its key, and none for a panel that is no learning unit. */
  open(personId: string, panelId: number, shownPanelId: number): string {
    const units = this.unitsOf(panelId);
    if (!units.length) return '';
    const unitIds = units.map(({ id }) => id);
    return this.sessions.put({ id: randomUUID(), personId, unitIds, shownPanelId, pages: [], points: {} }).id;
  }

  close(key: string, personId: string): void {
    const session = this.session(key, personId);
    if (!session) return;
    const isCancelled = session.pages.length < this.pageCount(session.shownPanelId);
    if (isCancelled) this.note(session, ({ cancelCount = 0 }) => ({ cancelCount: cancelCount + 1 }));
    this.sessions.remove(session.id);
  }

  see(key: string, personId: string, page: number): void {
    const session = found(this.session(key, personId));
    this.sessions.change(session.id, { pages: [...new Set([...session.pages, page])] });
    this.note(session, ({ pages, firstSeenAt }) => ({
      pages: [...new Set([...pages, page])],
      pageCount: this.pageCount(session.shownPanelId) || 1,
      firstSeenAt: firstSeenAt ?? new Date().toISOString(),
    }));
  }

  /** An answer to a task. Without a session it counts nowhere. */
  answer(key: string, personId: string, contentId: number, gainedPoints: number): void {
    const session = this.session(key, personId);
    if (!session) return;
    const points = { ...session.points, [contentId]: gainedPoints };
    this.sessions.change(session.id, { points });
    const attainable = this.protocols.attainablePoints(session.shownPanelId);
    const gained = Object.values(points).reduce((sum, each) => sum + each, 0);
    const percent = attainable ? Math.min(100, Math.round((gained * 100) / attainable)) : 0;
    this.note(session, ({ scorePercent = 0 }) => ({ scorePercent: Math.max(scorePercent, percent) }));
  }

  private session(key: string, personId: string): Session | undefined {
    const session = this.sessions.get(key);
    return session?.personId === personId ? session : undefined;
  }

  private note({ personId, unitIds }: Session, change: (known: StoredProgress) => Partial<StoredProgress>): void {
    for (const unitId of unitIds) {
      const known = this.stored(personId, unitId);
      this.progresses.put({ ...known, ...change(known) });
    }
  }

  private pageCount(panelId: number): number {
    return this.pages.get(panelId)?.pages.length ?? 0;
  }

  private hasTasks(panelId: number): boolean {
    let isTest = this.panelsWithTasks.get(panelId);
    if (isTest === undefined) {
      isTest = tasks.test(JSON.stringify(this.pages.get(panelId)?.pages ?? []));
      this.panelsWithTasks.set(panelId, isTest);
    }
    return isTest;
  }

  /** The units that show the panel. */
  private unitsOf(panelId: number): LearningUnitRecord[] {
    return [...this.paths.values()]
      .flatMap(({ units }) => units)
      .filter(({ referenceType, referenceId }) => referenceType !== 'learningpath' && referenceId === String(panelId));
  }

  set(personId: string, unitId: number): void {
    this.progresses.put({ ...this.stored(personId, unitId), isCompleted: true });
  }

  reset(personId: string, unitId: number): void {
    this.progresses.remove(`${personId} ${unitId}`);
  }

  ofUnits(personId: string, unitIds: number[]): UnitProgress[] {
    return [...this.paths.values()].flatMap((path) =>
      path.units.filter(({ id }) => unitIds.includes(id)).map((unit) => this.ofUnit(personId, unit, path)),
    );
  }

  /** Everybody on whose board the path lies. */
  ofParticipants({ id: pathId, units }: StoredPath): PathParticipantProgress[] {
    const participantIds = new Set(this.learningPaths.allocations.where('learningPathId', pathId).map(({ studentGuid }) => studentGuid));
    return [...participantIds].flatMap((studentGuid) => {
      const person = this.people.get(studentGuid);
      if (!person) return [];
      const unitProgresses = this.ofUnits(studentGuid, this.unitIds(pathId));
      const isOwn = ({ unitId }: UnitProgress) => units.some(({ id }) => id === unitId);
      const hasStarted = unitProgresses.some(({ viewedPercent, completed }) => viewedPercent > 0 || completed);
      return {
        studentGuid,
        displayName: fullName(person),
        pathCompleted: this.isPathCompleted(studentGuid, pathId),
        currentUnitId: hasStarted ? (unitProgresses.find((unit) => isOwn(unit) && unit.unlocked && !unit.completed)?.unitId ?? 0) : -1,
        // Who hasn't begun has no percentages.
        unitProgresses: unitProgresses.map(({ unitId, completed, viewedPercent, scorePercent }) => ({
          unitId,
          completed,
          viewedPercent: viewedPercent || undefined,
          scorePercent: scorePercent || undefined,
        })),
        lockedUnitIds: unitProgresses.filter(({ unlocked }) => !unlocked).map(({ unitId }) => unitId),
      };
    });
  }

  /** In the paths on the person's boards, and in those that are parts of them. */
  reachedActions(personId: string): ReachedAction[] {
    const own = new Set(
      this.learningPaths.allocations.where('studentGuid', personId).flatMap(({ learningPathId }) => this.unitIds(learningPathId)),
    );
    return [...this.paths.values()].flatMap((path) =>
      path.actions.flatMap((action) =>
        path.units.flatMap((unit) =>
          unit.events
            .filter(({ type, targetId }) => type === 'trigger-action' && targetId === action.id)
            .filter(({ conditions }) => own.has(unit.id) && conditions.every((condition) => this.holds(condition, personId, unit)))
            .map((event) => ({ path, unit, event, action })),
        ),
      ),
    );
  }

  firstSeenAt(personId: string, unitId: number): Date | undefined {
    const { firstSeenAt } = this.stored(personId, unitId);
    return firstSeenAt ? new Date(firstSeenAt) : undefined;
  }

  private stored(personId: string, unitId: number): StoredProgress {
    const id = `${personId} ${unitId}`;
    return this.progresses.get(id) ?? { ...unseen, id };
  }

  private ofUnit(personId: string, unit: LearningUnitRecord, path: StoredPath): UnitProgress {
    const leadingHere = path.units.flatMap((source) =>
      source.events
        .filter(({ type, targetId }) => type === 'unit-unlock' && targetId === unit.id)
        .map(({ conditions }) => ({ conditions, isFulfilled: conditions.every((condition) => this.holds(condition, personId, source)) })),
    );
    // Failed attempts and waiting open a way of their own.
    const isOtherWay = ({ conditions }: (typeof leadingHere)[number]) =>
      conditions.some(({ conditionType }) => conditionType === 'cancel-count' || conditionType === 'days-since-first-view');
    const required = leadingHere.filter((event) => !isOtherWay(event));
    return {
      ...this.seen(personId, unit),
      unlocked:
        leadingHere.length === 0 ||
        (required.length > 0 && required.every(({ isFulfilled }) => isFulfilled)) ||
        leadingHere.some((event) => isOtherWay(event) && event.isFulfilled),
    };
  }

  private seen(personId: string, { id, referenceType, referenceId }: LearningUnitRecord): Omit<UnitProgress, 'unlocked'> {
    const { pages, pageCount, firstSeenAt, isCompleted, scorePercent = 0 } = this.stored(personId, id);
    // Whoever opens a unit that is made of others sees these in place of its pages.
    const parts = (this.partsByUnit.get(id) ?? []).map((part) => this.seen(personId, part).viewedPercent);
    const ownPercent = pageCount ? Math.min(100, (pages.length * 100) / pageCount) : 0;
    const partsPercent = parts.reduce((sum, percent) => sum + percent, 0) / parts.length;
    // What staff count as done opens what follows.
    const viewedPercent = isCompleted ? 100 : Math.round(parts.length ? partsPercent : ownPercent);
    return {
      unitId: id,
      viewedPercent,
      scorePercent: isCompleted ? 100 : scorePercent,
      completed: viewedPercent === 100 || (referenceType === 'learningpath' && this.isPathCompleted(personId, Number(referenceId))),
      furthestPage: Math.max(0, ...pages),
      hasTasks: this.hasTasks(Number(referenceId)),
      daysSinceFirstView: firstSeenAt ? Math.floor((Date.now() - Date.parse(firstSeenAt)) / day) : null,
    };
  }

  private holds({ conditionType, comparator, percentage }: LearningConditionRecord, personId: string, unit: LearningUnitRecord): boolean {
    const seen = this.seen(personId, unit);
    if (conditionType === 'completion') return seen.completed;
    const values = {
      view: seen.viewedPercent,
      'test-pass': seen.scorePercent,
      'days-since-first-view': seen.daysSinceFirstView ?? -1,
      'cancel-count': this.stored(personId, unit.id).cancelCount ?? 0,
    };
    return comparator === 'gt' ? values[conditionType] > percentage : values[conditionType] >= percentage;
  }

  private isPathCompleted(personId: string, pathId: number): boolean {
    const key = `${personId} ${pathId}`;
    const known = this.completedPaths.get(key);
    if (known !== undefined) return known;
    this.completedPaths.set(key, false); // a path that is a unit of itself isn't completed by that
    const units = this.paths.get(pathId)?.units ?? [];
    const isCompleted = units.some((unit) =>
      unit.events.some(
        ({ type, conditions }) => type === 'completion' && conditions.every((condition) => this.holds(condition, personId, unit)),
      ),
    );
    this.completedPaths.set(key, isCompleted);
    return isCompleted;
  }

  /** Also those of the paths that are units of this one. */
  private unitIds(pathId: number, above: number[] = []): number[] {
    if (above.includes(pathId)) return [];
    return (this.paths.get(pathId)?.units ?? []).flatMap(({ id, referenceType, referenceId }) =>
      referenceType === 'learningpath' ? [id, ...this.unitIds(Number(referenceId), [...above, pathId])] : [id],
    );
  }
}
