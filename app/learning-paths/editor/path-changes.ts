/*
 * Gives a changed copy of a learning path for each step of editing and leaves the given path as it
 * was. Lists that a step doesn't concern keep their identity, by which the editor tells whether to
 * draw again. Steps that can leave references behind, or change a unit's name, end in `settled`,
 * which tidies events and certificates. New boxes pass through `freePlace`, and changes to events
 * through `withEvents`.
 */
import { LearningConditionTypes } from '../../model/learning-paths/learning-condition-types';
import {
  type GraphPosition,
  type LearningAction,
  type LearningCondition,
  type LearningPath,
  type LearningUnit,
  type LearningUnitEvent,
  createCondition,
} from '../../model/learning-paths/learning-path';

/** What staff do to a learning path in its editor, beside drawing lines. Each gives a new path. */

/** A unit with all units that it contains. */
export interface EditedUnit {
  readonly unit: LearningUnit;
  readonly children: LearningUnit[];
}

/**
 * Only the unit gets a new place, since its children are drawn within its box. Their number counts
 * for the height.
 */
export function withUnit(path: LearningPath, { unit, children }: EditedUnit): LearningPath {
  return { ...path, units: [...path.units, { ...unit, meta: freePlace(path, unit.meta, children.length) }, ...children] };
}

export function withChangedUnit(path: LearningPath, { unit, children }: EditedUnit): LearningPath {
  const fitting = { ...unit, events: unit.events.map((event) => withFittingConditions(event, unit.referenceType)) };
  // Drops all former children, so a child that is missing from `children` is thereby deleted.
  const others = path.units.filter(({ parent }) => parent !== unit.id);
  // The unit keeps its place in the list, while the children move to the end.
  return settled({ ...path, units: [...others.map((other) => (other.id === unit.id ? fitting : other)), ...children] });
}

export function withoutUnit(path: LearningPath, removed: LearningUnit): LearningPath {
  return settled({ ...path, units: path.units.filter(({ id, parent }) => id !== removed.id && parent !== removed.id) });
}

export function withAction(path: LearningPath, action: LearningAction): LearningPath {
  return { ...path, actions: [...path.actions, { ...action, position: freePlace(path, action.position) }] };
}

/**
 * The id stays the same, so lines to the action remain valid and nothing needs settling.
 */
export function withChangedAction(path: LearningPath, changed: LearningAction): LearningPath {
  return { ...path, actions: path.actions.map((action) => (action.id === changed.id ? changed : action)) };
}

export function withoutAction(path: LearningPath, removed: LearningAction): LearningPath {
  return settled({ ...path, actions: path.actions.filter(({ id }) => id !== removed.id) });
}

export function withEvent(path: LearningPath, unitId: number, event: LearningUnitEvent): LearningPath {
  return withEvents(path, unitId, (events) => [...events, event]);
}

export function withChangedEvent(path: LearningPath, unitId: number, changed: LearningUnitEvent): LearningPath {
  return withEvents(path, unitId, (events) => events.map((event) => (event.id === changed.id ? changed : event)));
}

/** The first of each kind stays. */
export function withoutRepeatedConditions(conditions: readonly LearningCondition[]): LearningCondition[] {
  // Compares by content, as equal conditions may be different objects.
  const textOf = ({ conditionType, comparator, percentage }: LearningCondition) =>
    `${conditionType.value} ${comparator.value} ${percentage}`;
  const texts = conditions.map(textOf);
  return conditions.filter((_, place) => texts.indexOf(texts[place]) === place);
}

/** What a unit of a kind can be asked for. */
export function conditionTypesFor(kind: LearningUnit['referenceType']) {
  // The order matters: the first type is what new lines from learning paths get, and what replaces
  // a condition that no longer fits.
  return kind === 'learningpath' ? LearningConditionTypes.forLearningPaths : LearningConditionTypes.forOtherUnits;
}

function withEvents(path: LearningPath, unitId: number, change: (events: LearningUnitEvent[]) => LearningUnitEvent[]): LearningPath {
  return { ...path, units: path.units.map((unit) => (unit.id === unitId ? { ...unit, events: change(unit.events) } : unit)) };
}

/** A unit that has become one of another kind can't be asked for everything that it could before. */
function withFittingConditions(event: LearningUnitEvent, kind: LearningUnit['referenceType']): LearningUnitEvent {
  const types = conditionTypesFor(kind);
  // `includes` compares by identity, so a condition has to hold the very type object of the list.
  const conditions = event.conditions.map((condition) => (types.includes(condition.conditionType) ? condition : createCondition(types[0])));
  // Several misfits all become the same default condition, so repetitions have to be removed
  // afterwards.
  return { ...event, conditions: withoutRepeatedConditions(conditions) };
}

/** Nothing leads to what is gone any more, and certificates name the units as they are called now. */
function settled(path: LearningPath): LearningPath {
  const units = new Map(path.units.map((unit) => [unit.id, unit]));
  const actionIds = new Set(path.actions.map(({ id }) => id));
  // A missing target becomes NaN, which is no unit's or action's id, so such an event is dropped
  // unless it is a completion.
  const leadsSomewhere = ({ type, targetId = NaN }: LearningUnitEvent) =>
    type === 'completion' || (type === 'unit-unlock' ? units.has(targetId) : actionIds.has(targetId));
  // One pass is enough: dropping an event or a name removes no unit or action that something else
  // could refer to. A certificate may be left with no units at all.
  return {
    ...path,
    units: path.units.map((unit) => ({ ...unit, events: unit.events.filter(leadsSomewhere) })),
    actions: path.actions.map(({ certificateAction, ...action }) => ({
      ...action,
      certificateAction: certificateAction && {
        ...certificateAction,
        units: certificateAction.units.flatMap(({ id }) => {
          const unit = units.get(id);
          return unit ? { id, name: unit.name } : [];
        }),
      },
    })),
  };
}

/** Below what stands there already: a box that hides another, or its parts, would seem to have replaced it. */
function freePlace({ units, actions }: LearningPath, { x, y }: GraphPosition, parts = 0): GraphPosition {
  // An estimate of a box's height: 50 for the box itself and 40 for each part.
  const heightWith = (count: number) => 50 + 40 * count;
  const taken = [
    ...units
      .filter(({ parent }) => parent === undefined)
      .map(({ id, meta }) => ({ ...meta, height: heightWith(units.filter(({ parent }) => parent === id).length) })),
    ...actions.map(({ position }) => ({ ...position, height: heightWith(0) })),
  ];
  // Boxes collide when their left edges are less than 200 apart and their vertical ranges overlap;
  // ranges that merely touch don't.
  const isTaken = () => taken.some((box) => Math.abs(box.x - x) < 200 && y < box.y + box.height && box.y < y + heightWith(parts));
  // Moves straight down and keeps x. It ends because y at last passes the lowest of the boxes.
  // Only the local y changes, not the position that was given.
  while (isTaken()) y += 100;
  return { x, y };
}
