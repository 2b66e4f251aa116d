import { randomUUID } from 'node:crypto';
import { learningConditions } from '../../app/model/learning-paths/learning-condition-types';
import type { PathParticipantProgress } from '../../app/model/learning-paths/path-participant-progress';
import type { UnitProgress } from '../../app/model/learning-paths/unit-progress';
import type {
  LearningActionRecord,
  LearningUnitEventRecord,
  LearningUnitRecord,
} from '../../app/model/mappers/records/learning-path.record';
import type { PanelLogRecord } from '../../app/model/mappers/records/panel-log.record';
import { Boards, type StoredPanel } from '../boards/boards';
import { ShownPages } from '../boards/shown-pages';
import { LearningPaths, type StoredPath } from './learning-paths';
import { type Standing, daysSince, isMet, nothingDone, percentOf, sum, together } from './standing';
import { fullName, type Person } from '../people/people';
import { found } from '../store/refusal';
import type { Store } from '../store/store';
import { Protocols } from '../tasks/protocols';

/** What somebody has done in a unit. */
export interface StoredProgress {
  /** Person and unit. */
  id: string;
  /** Numbers of the stored pages that he has seen, counted from 1. */
  pages: number[];
  /** Of the pages that were shown on a day, the best day counts: other pages on another day take nothing away. */
  viewedPercent: number;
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
  unitIds: Part['id'][];
  /** Has the pages; the unit's panel may only link to it. */
  shownPanelId: number;
  /** Places of the pages seen, among those that are shown, counted from 1. */
  pages: number[];
  /** By content: what the answers brought. */
  points: Record<number, number>;
}

/** A unit, or a panel in a folder: a folder is made of what lies in it now. */
type Part = Omit<LearningUnitRecord, 'id'> & { id: number | string };

/** A unit with the path that it belongs to. */
interface Place {
  path: StoredPath;
  unit: LearningUnitRecord;
}

/** A line from a unit to what it opens. */
interface Way {
  source: LearningUnitRecord;
  event: LearningUnitEventRecord;
}

/** Something that happens because of what a person has done in a unit. */
export interface ReachedAction extends Place {
  event: LearningUnitEventRecord;
  action: LearningActionRecord;
}

const tasks = /"(multipleChoice|orderingTask|categoryAssignmentTask|spotTheErrorsTask|labelingTask|h5pTask|openEndedQuestion)Content":\{/;

/** Counts what participants see and answer. To be made anew for each request: it reads the learning paths once. */
export class LearningProgress {
  private readonly boards;
  private readonly learningPaths;
  private readonly sessions;
  private readonly protocols;
  private readonly progresses;
  /** By person and event. */
  private readonly actionsDone;
  private readonly shownPages;
  private readonly people;

  private readonly panelsWithTasks = new Map<number, boolean>();
  private readonly panelsByFolder = new Map<number, number[]>();
  /** By person and unit, or path. */
  private readonly standings = new Map<string, Standing>();
  private readonly completedPaths = new Map<string, boolean>();
  private readonly openPaths = new Map<string, boolean>();
  private readonly pathsByPerson = new Map<string, ReadonlySet<StoredPath>>();
  private knownPaths?: Map<number, StoredPath>;
  private knownParts?: Map<Part['id'], LearningUnitRecord[]>;

  constructor(store: Store) {
    this.boards = new Boards(store);
    this.learningPaths = new LearningPaths(store);
    this.actionsDone = store.records<{ id: string }>('learning actions done');
    this.progresses = store.records<StoredProgress>('learning progress');
    this.shownPages = new ShownPages(store);
    this.people = store.records<Person>('people');
    this.sessions = store.records<Session>('learning sessions');
    this.protocols = new Protocols(store);
  }

  /** By id. */
  private get paths(): Map<number, StoredPath> {
    return (this.knownPaths ??= new Map(this.learningPaths.paths.all().map((path) => [path.id, path])));
  }

  /** The units within a unit. */
  private get partsByUnit(): Map<Part['id'], LearningUnitRecord[]> {
    if (!this.knownParts) {
      this.knownParts = new Map();
      for (const { units } of this.paths.values())
        for (const unit of units)
          if (unit.parent != null) this.knownParts.set(unit.parent, [...(this.knownParts.get(unit.parent) ?? []), unit]);
    }
    return this.knownParts;
  }

  /** Opens an attempt; gives its key, and none where nothing is to be learned. */
  open(personId: string, panelId: number, shownPanelId: number): string {
    const units = this.openUnits(personId, panelId);
    if (!units.length) return '';
    const session: Session = {
      id: randomUUID(),
      personId,
      unitIds: units.map(({ id }) => id),
      shownPanelId,
      pages: [],
      points: {},
    };
    // What will never be shown again holds nobody back.
    if (this.shownPages.areOver(shownPanelId)) this.note(session, () => ({ viewedPercent: 100, scorePercent: 100 }));
    return this.sessions.put(session).id;
  }

  close(key: string, personId: string): void {
    const session = this.session(key, personId);
    if (!session) return;
    const isCancelled = session.pages.length > 0 && !session.pages.includes(this.shownCount(session.shownPanelId));
    if (isCancelled) {
      // Whoever has passed looks at the pages again, and fails no more.
      const unitOf = (id: Part['id']) => parseInt(String(id)); // in a folder its own is the first number
      const passed = this.ofUnits(personId, session.unitIds.map(unitOf)).filter(({ completed }) => completed);
      const unitIds = session.unitIds.filter((id) => !passed.some(({ unitId }) => unitId === unitOf(id)));
      this.note({ personId, unitIds }, ({ cancelCount = 0 }) => ({ cancelCount: cancelCount + 1 }));
    }
    this.sessions.remove(session.id);
  }

  /** @param place among the pages that are shown, counted from 1 */
  see(key: string, personId: string, place: number): void {
    const session = found(this.session(key, personId));
    const { shownPanelId } = session;
    this.sessions.change(session.id, { pages: [...new Set([...session.pages, place])] });
    const shown = this.shownPages.today(shownPanelId).map(({ number }) => number);
    const isWithoutTasks = !this.protocols.bringsPoints(shownPanelId);
    this.note(session, ({ pages, viewedPercent, firstSeenAt, scorePercent = 0 }) => {
      const seen = [...new Set([...pages, shown[place - 1] ?? place])];
      const count = this.shownPages.isOneByChance(shownPanelId) ? 1 : shown.length;
      const percent = Math.max(viewedPercent, percentOf(shown.filter((number) => seen.includes(number)).length, count));
      return {
        pages: seen,
        viewedPercent: percent,
        firstSeenAt: firstSeenAt ?? new Date().toISOString(),
        // Where nothing is asked, whoever has seen it has passed.
        ...(isWithoutTasks && { scorePercent: Math.max(scorePercent, percent) }),
      };
    });
  }

  /** An answer to a task. Without a session it counts nowhere. */
  answer(key: string, personId: string, contentId: number, gainedPoints: number): void {
    const session = this.session(key, personId);
    if (!session) return;
    const points = { ...session.points, [contentId]: gainedPoints };
    this.sessions.change(session.id, { points });
    const { shownPanelId } = session;
    const judged = this.protocols.attainablePoints(shownPanelId, Object.keys(points).map(Number));
    const percent = percentOf(sum(Object.values(points)), judged + this.protocols.pointsFromTeachers(shownPanelId));
    this.note(session, ({ scorePercent = 0 }) => ({ scorePercent: Math.max(scorePercent, percent) }));
  }

  /** Teachers have read all that somebody wrote: only now it is known what his attempt has brought. */
  evaluate({ participantId, panelId, gainedPoints, totalPoints }: PanelLogRecord): void {
    const panelIds = [panelId, ...this.boards.panels.where('linkedPanelId', panelId).map(({ id }) => id)];
    const unitIds = panelIds.flatMap((id) => this.openUnits(participantId, id)).map(({ id }) => id);
    const seen = unitIds.filter((id) => this.stored(participantId, id).firstSeenAt);
    const percent = percentOf(gainedPoints, totalPoints);
    this.note({ personId: participantId, unitIds: seen }, ({ scorePercent = 0 }) => ({ scorePercent: Math.max(scorePercent, percent) }));
  }

  private session(key: string, personId: string): Session | undefined {
    const session = this.sessions.get(key);
    return session?.personId === personId ? session : undefined;
  }

  private note(
    { personId, unitIds }: Pick<Session, 'personId' | 'unitIds'>,
    change: (known: StoredProgress) => Partial<StoredProgress>,
  ): void {
    for (const unitId of unitIds) {
      const known = this.stored(personId, unitId);
      this.progresses.put({ ...known, ...change(known) });
    }
  }

  private shownCount(panelId: number): number {
    return this.shownPages.isOneByChance(panelId) ? 1 : this.shownPages.today(panelId).length;
  }

  private hasTasks(panelId: number): boolean {
    let isTest = this.panelsWithTasks.get(panelId);
    if (isTest === undefined) {
      const panel = this.boards.panels.get(panelId);
      isTest = tasks.test(JSON.stringify(this.boards.pages.get((panel && this.shownPanel(panel)?.id) ?? panelId)));
      this.panelsWithTasks.set(panelId, isTest);
    }
    return isTest;
  }

  /** The one whose pages people see. */
  private shownPanel(panel: StoredPanel): StoredPanel | undefined {
    return panel.linkedPanelId ? this.boards.panels.get(panel.linkedPanelId) : panel;
  }

  /** What the person learns by seeing the panel: the same may stand in several units, and wait for others in some. */
  private openUnits(personId: string, panelId: number): Part[] {
    const { panels, panelDigests } = this.boards;
    const around = this.boards.gridsLeadingTo(panels.get(panelId)?.parentGridId ?? 0);
    const isInFolder = (folderId: string) => around.includes(panelDigests.get(Number(folderId))?.navigationGridId ?? -1);
    const contentsOf = (unit: LearningUnitRecord): Part[] => {
      if (unit.referenceType !== 'subfolder') return [unit];
      return isInFolder(unit.referenceId) ? this.partsOf(unit) : []; // to open all folders of a house takes a while
    };
    return [...this.pathsOf(personId)].flatMap((path) =>
      path.units
        .filter(({ referenceType }) => referenceType !== 'learningpath')
        .flatMap((unit) => {
          const learned = contentsOf(unit).filter(({ referenceId }) => referenceId === String(panelId));
          return learned.length && this.isUnlocked(personId, { path, unit }) ? learned : [];
        }),
    );
  }

  set(personId: string, unitId: number): void {
    this.progresses.put({ ...this.stored(personId, unitId), isCompleted: true });
  }

  reset(personId: string, unitId: number): void {
    const units = [...this.paths.values()].flatMap((path) => path.units);
    // Who takes a course again gets its certificate again.
    for (const { id } of units.find(({ id }) => id === unitId)?.events ?? []) this.actionsDone.remove(`${personId} ${id}`);
    const folders = units.filter(({ id, referenceType }) => id === unitId && referenceType === 'subfolder');
    for (const id of [unitId, ...folders.flatMap((folder) => this.partsOf(folder)).map((part) => part.id)])
      this.progresses.remove(`${personId} ${id}`);
  }

  ofUnits(personId: string, unitIds: number[]): UnitProgress[] {
    return [...this.paths.values()].flatMap((path) =>
      path.units.filter(({ id }) => unitIds.includes(id)).map((unit) => this.ofUnit(personId, { path, unit })),
    );
  }

  /** Everybody on whose board the path lies. */
  ofParticipants({ id: pathId, units }: StoredPath): PathParticipantProgress[] {
    const participantIds = new Set(this.learningPaths.allocations.where('learningPathId', pathId).map(({ studentGuid }) => studentGuid));
    const unitIds = [...this.withInnerPaths(pathId)].flatMap((path) => path.units.map(({ id }) => id));
    return [...participantIds].flatMap((studentGuid) => {
      const person = this.people.get(studentGuid);
      if (!person) return [];
      const unitProgresses = this.ofUnits(studentGuid, unitIds);
      const isOwn = ({ unitId }: UnitProgress) => units.some(({ id }) => id === unitId);
      const hasStarted = unitProgresses.some(({ viewedPercent, completed }) => viewedPercent > 0 || completed);
      return {
        studentGuid,
        displayName: fullName(person),
        pathCompleted: this.isPathCompleted(studentGuid, pathId),
        currentUnitId: hasStarted ? (unitProgresses.find((unit) => isOwn(unit) && unit.unlocked && !unit.completed)?.unitId ?? 0) : -1,
        // Who hasn't begun has no percentages, and where nothing is asked there is no result.
        unitProgresses: unitProgresses.map(({ unitId, completed, viewedPercent, scorePercent, hasTasks }) => ({
          unitId,
          completed,
          viewedPercent: viewedPercent || undefined,
          scorePercent: (hasTasks && scorePercent) || undefined,
        })),
        lockedUnitIds: unitProgresses.filter(({ unlocked }) => !unlocked).map(({ unitId }) => unitId),
      };
    });
  }

  /** In the paths on the person's boards, and in those that are parts of them. */
  reachedActions(personId: string): ReachedAction[] {
    return [...this.pathsOf(personId)].flatMap((path) =>
      path.units.flatMap((unit) =>
        unit.events.flatMap((event) => {
          const action = event.type === 'trigger-action' && path.actions.find(({ id }) => id === event.targetId);
          const isReached = action && this.areMet(event, personId, unit) && this.isUnlocked(personId, { path, unit });
          return isReached ? [{ path, unit, event, action }] : [];
        }),
      ),
    );
  }

  firstSeenAt(personId: string, unit: LearningUnitRecord): Date | undefined {
    const { firstSeenAt } = this.standing(personId, unit);
    return firstSeenAt ? new Date(firstSeenAt) : undefined;
  }

  private stored(personId: string, unitId: Part['id']): StoredProgress {
    const id = `${personId} ${unitId}`;
    return this.progresses.get(id) ?? { id, pages: [], viewedPercent: 0, isCompleted: false };
  }

  private ofUnit(personId: string, place: Place): UnitProgress {
    const { firstSeenAt, cancelCount: _, ...standing } = this.standing(personId, place.unit);
    return {
      unitId: place.unit.id,
      ...standing,
      daysSinceFirstView: firstSeenAt ? daysSince(firstSeenAt) : null,
      unlocked: this.isUnlocked(personId, place),
    };
  }

  private standing(personId: string, unit: Part): Standing {
    const key = `${personId} ${unit.id}`;
    const known = this.standings.get(key);
    if (known) return known;
    this.standings.set(key, nothingDone); // a path that is a unit of itself adds nothing
    const standing = this.workOut(personId, unit);
    this.standings.set(key, standing);
    return standing;
  }

  private workOut(personId: string, unit: Part): Standing {
    const stored = this.stored(personId, unit.id);
    const parts = this.partsOf(unit).map((part) => this.standing(personId, part));
    const isPath = unit.referenceType === 'learningpath';
    const standing = parts.length || isPath ? together(parts) : this.ownStanding(unit, stored);
    // What staff count as done opens what follows.
    if (stored.isCompleted) return { ...standing, viewedPercent: 100, scorePercent: 100, completed: true };
    if (isPath) {
      const completed = this.isPathCompleted(personId, Number(unit.referenceId));
      return { ...standing, completed, viewedPercent: completed ? 100 : standing.viewedPercent };
    }
    // Boards open what follows a completed unit without asking what its lines demand.
    const lines = unit.events.filter(({ type }) => type !== 'trigger-action'); // certificates may ask for more
    const demands = lines.flatMap(({ conditions }) => conditions).filter(({ conditionType }) => conditionType === 'test-pass');
    return { ...standing, completed: standing.completed && demands.every((condition) => isMet(condition, standing)) };
  }

  private ownStanding({ referenceId }: Part, stored: StoredProgress): Standing {
    const { pages, viewedPercent, firstSeenAt, scorePercent = 0, cancelCount = 0 } = stored;
    return {
      viewedPercent,
      scorePercent,
      completed: viewedPercent === 100,
      furthestPage: Math.max(0, ...pages),
      hasTasks: this.hasTasks(Number(referenceId)),
      firstSeenAt,
      cancelCount,
    };
  }

  /** Whoever opens a unit that is made of others sees these in place of its pages. */
  private partsOf(unit: Part): Part[] {
    const { id, referenceType, referenceId } = unit;
    if (referenceType === 'subfolder') {
      const panelIds = this.panelsIn(Number(referenceId));
      return panelIds.map((panelId) => ({
        ...unit,
        id: `${id}/${panelId}`,
        referenceType: 'subpanel',
        referenceId: String(panelId),
        events: [],
      }));
    }
    if (referenceType !== 'learningpath') return this.partsByUnit.get(id) ?? [];
    return (this.paths.get(Number(referenceId))?.units ?? []).filter(({ parent }) => parent == null);
  }

  /** Those with pages, also in the folders within the folder. */
  private panelsIn(folderId: number): number[] {
    let ids = this.panelsByFolder.get(folderId);
    if (!ids) {
      const gridId = this.boards.panels.get(folderId)?.navigationGridId;
      const panels = gridId ? this.boards.gridsBelow(gridId).flatMap((id) => this.boards.panels.where('parentGridId', id)) : [];
      ids = panels.filter((panel) => this.shownPanel(panel)?.hasPageContent).map(({ id }) => id);
      this.panelsByFolder.set(folderId, ids);
    }
    return ids;
  }

  /** Whether somebody may work in a unit: what leads there is done, and what contains it is open, too. */
  private isUnlocked(personId: string, { path, unit }: Place): boolean {
    const ways = waysToUnit(path, unit.id);
    const isReached = ways.length === 0 || this.isReached(personId, ways, isDetour);
    if (!isReached) return false;
    const around = path.units.find(({ id }) => id === unit.parent);
    return around ? this.isUnlocked(personId, { path, unit: around }) : this.isPathOpen(personId, path);
  }

  /** By all ways, or by one of those that failed attempts and waiting open. */
  private isReached(personId: string, ways: readonly Way[], isOther: (way: Way) => boolean): boolean {
    const isGone = ({ event, source }: Way) => this.areMet(event, personId, source);
    const required = ways.filter((way) => !isOther(way));
    return (required.length > 0 && required.every(isGone)) || ways.some((way) => isOther(way) && isGone(way));
  }

  /** A path opens by its own tile, or with the units that stand for it in other paths. */
  private isPathOpen(personId: string, { id }: StoredPath): boolean {
    const key = `${personId} ${id}`;
    const known = this.openPaths.get(key);
    if (known !== undefined) return known;
    this.openPaths.set(key, false); // a path that is a unit of itself isn't opened by that
    const isOpen =
      this.givenPathIds(personId).includes(id) ||
      [...this.pathsOf(personId)].some((path) =>
        path.units.some(
          (unit) => unit.referenceType === 'learningpath' && unit.referenceId === String(id) && this.isUnlocked(personId, { path, unit }),
        ),
      );
    this.openPaths.set(key, isOpen);
    return isOpen;
  }

  private areMet({ conditions }: LearningUnitEventRecord, personId: string, source: LearningUnitRecord): boolean {
    return conditions.every((condition) => isMet(condition, this.standing(personId, source)));
  }

  private isPathCompleted(personId: string, pathId: number): boolean {
    const key = `${personId} ${pathId}`;
    const known = this.completedPaths.get(key);
    if (known !== undefined) return known;
    this.completedPaths.set(key, false); // a path that is a unit of itself isn't completed by that
    const path = this.paths.get(pathId);
    const ways = path ? waysTo(path, ({ type }) => type === 'completion') : [];
    // Whoever needs no detour never gets to what lies on it.
    const isCompleted = this.isReached(personId, ways, (way) => isDetour(way) || isOnDetour(path!, way.source));
    this.completedPaths.set(key, isCompleted);
    return isCompleted;
  }

  /** Participants learn what lies on their boards; all others may try everything. */
  private givenPathIds(personId: string): number[] {
    if (this.people.get(personId)?.kind !== 'student') return [...this.paths.keys()];
    return this.learningPaths.allocations.where('studentGuid', personId).map(({ learningPathId }) => learningPathId);
  }

  /** The paths in which a person can learn something, also those that are parts of others. */
  private pathsOf(personId: string): ReadonlySet<StoredPath> {
    let paths = this.pathsByPerson.get(personId);
    if (!paths) {
      const found = new Set<StoredPath>();
      for (const id of this.givenPathIds(personId)) this.withInnerPaths(id, found);
      this.pathsByPerson.set(personId, (paths = found));
    }
    return paths;
  }

  /** The path and those that are units of it, as far as they aren't in the recycle bin. */
  private withInnerPaths(pathId: number, known = new Set<StoredPath>()): Set<StoredPath> {
    const path = this.paths.get(pathId);
    if (!path || path.isDeleted || known.has(path)) return known;
    known.add(path);
    for (const { referenceType, referenceId } of path.units)
      if (referenceType === 'learningpath') this.withInnerPaths(Number(referenceId), known);
    return known;
  }
}

function waysTo({ units }: StoredPath, leadsThere: (event: LearningUnitEventRecord) => boolean): Way[] {
  return units.flatMap((source) => source.events.filter(leadsThere).map((event) => ({ source, event })));
}

function waysToUnit(path: StoredPath, unitId: number): Way[] {
  return waysTo(path, ({ type, targetId }) => type === 'unit-unlock' && targetId === unitId);
}

/** Failed attempts and waiting open a way of their own. */
function isDetour({ event }: Way): boolean {
  return event.conditions.some(({ conditionType }) => learningConditions[conditionType].isNegative);
}

/** Nothing else leads to the unit. */
function isOnDetour(path: StoredPath, { id }: LearningUnitRecord, seen: readonly number[] = []): boolean {
  const ways = seen.includes(id) ? [] : waysToUnit(path, id);
  return ways.length > 0 && ways.every((way) => isDetour(way) || isOnDetour(path, way.source, [...seen, id]));
}
