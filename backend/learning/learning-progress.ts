import type { PathParticipantProgress } from '../../app/model/learning-paths/path-participant-progress';
import type { UnitProgress } from '../../app/model/learning-paths/unit-progress';
import type { LearningConditionRecord, LearningUnitRecord } from '../../app/model/mappers/records/learning-path.record';
import type { StoredPages } from '../boards/boards';
import { LearningPaths, type StoredPath } from './learning-paths';
import { fullName, type Person } from '../people/people';
import type { Store } from '../store/store';

/** How far somebody has come in a unit. */
interface StoredProgress {
  /** Person and unit. */
  id: string;
  /** Numbers of the pages seen, counted from 1. */
  pages: number[];
  pageCount: number;
  firstSeenAt?: string;
  /** Decided by staff, whatever was seen. */
  isCompleted: boolean;
}

const unseen = { pages: [], pageCount: 0, isCompleted: false };
const day = 86_400_000;
const tasks = /"(multipleChoice|orderingTask|categoryAssignmentTask|spotTheErrorsTask|labelingTask|h5pTask|openEndedQuestion)Content":\{/;

/** Counts what participants see. Answers to tasks aren't judged: only what staff count as done has a score. */
export class LearningProgress {
  private readonly learningPaths;
  private readonly progresses;
  private readonly pages;
  private readonly people;

  constructor(store: Store) {
    this.learningPaths = new LearningPaths(store);
    this.progresses = store.records<StoredProgress>('learning progress');
    this.pages = store.records<StoredPages>('pages');
    this.people = store.records<Person>('people');
  }

  /** The units that show the panel. */
  unitsOf(panelId: number): LearningUnitRecord[] {
    return this.learningPaths.paths
      .all()
      .flatMap(({ units }) => units)
      .filter(({ referenceType, referenceId }) => referenceType !== 'learningpath' && referenceId === String(panelId));
  }

  /** @param shownPanelId has the pages; the unit's panel may only link to it */
  see(personId: string, unitId: number, shownPanelId: number, page: number): void {
    const { id, pages, firstSeenAt, isCompleted } = this.stored(personId, unitId);
    this.progresses.put({
      id,
      pages: [...new Set([...pages, page])],
      pageCount: this.pages.get(shownPanelId)?.pages.length ?? 1,
      firstSeenAt: firstSeenAt ?? new Date().toISOString(),
      isCompleted,
    });
  }

  set(personId: string, unitId: number): void {
    this.progresses.put({ ...this.stored(personId, unitId), isCompleted: true });
  }

  reset(personId: string, unitId: number): void {
    this.progresses.remove(`${personId} ${unitId}`);
  }

  ofUnits(personId: string, unitIds: number[]): UnitProgress[] {
    return this.learningPaths.paths
      .all()
      .flatMap((path) => path.units.filter(({ id }) => unitIds.includes(id)).map((unit) => this.ofUnit(personId, unit, path)));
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
    const { pages, pageCount, firstSeenAt, isCompleted } = this.stored(personId, id);
    // Whoever opens a unit that is made of others sees these in place of its pages.
    const parts = this.learningPaths.partsOf(id).map((part) => this.seen(personId, part).viewedPercent);
    const ownPercent = pageCount ? Math.min(100, (pages.length * 100) / pageCount) : 0;
    const partsPercent = parts.reduce((sum, percent) => sum + percent, 0) / parts.length;
    // What staff count as done opens what follows.
    const viewedPercent = isCompleted ? 100 : Math.round(parts.length ? partsPercent : ownPercent);
    return {
      unitId: id,
      viewedPercent,
      scorePercent: isCompleted ? 100 : 0,
      completed: viewedPercent === 100 || (referenceType === 'learningpath' && this.isPathCompleted(personId, Number(referenceId))),
      furthestPage: Math.max(0, ...pages),
      hasTasks: tasks.test(JSON.stringify(this.pages.get(Number(referenceId))?.pages ?? [])),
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
      'cancel-count': 0,
    };
    return comparator === 'gt' ? values[conditionType] > percentage : values[conditionType] >= percentage;
  }

  private isPathCompleted(personId: string, pathId: number): boolean {
    const units = this.learningPaths.paths.get(pathId)?.units ?? [];
    return units.some((unit) =>
      unit.events.some(
        ({ type, conditions }) => type === 'completion' && conditions.every((condition) => this.holds(condition, personId, unit)),
      ),
    );
  }

  /** Also those of the paths that are units of this one. */
  private unitIds(pathId: number): number[] {
    return (this.learningPaths.paths.get(pathId)?.units ?? []).flatMap(({ id, referenceType, referenceId }) =>
      referenceType === 'learningpath' ? [id, ...this.unitIds(Number(referenceId))] : [id],
    );
  }
}
