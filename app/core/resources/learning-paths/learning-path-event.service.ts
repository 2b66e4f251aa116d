import { Injectable, inject } from '@angular/core';
import {
  type GraphPosition,
  type LearningAction,
  type LearningPath,
  type LearningUnit,
  type LearningUnitEvent,
  completionGraphId,
  findActionByGraphId,
  findUnitByGraphId,
  unitGraphId,
} from '../../../model/learning-paths/learning-path';
import { LearningPathIdFactory } from './learning-path-id-factory';

/** Graph ids of the nodes that an edge joins. Each may say more about itself after a "#". */
export interface PathEdge {
  readonly source: string;
  readonly target: string;
}

/** What a new edge would join. Without a target it completes the path. */
export interface PreparedEvent {
  readonly source: LearningUnit;
  readonly unitTarget?: LearningUnit;
  readonly actionTarget?: LearningAction;
}

type Aim = Pick<LearningUnitEvent, 'type' | 'targetId'>;

/** Changes the edges of a learning path, and where its units stand. What makes no sense leaves the path as it is. */
@Injectable({ providedIn: 'root' })
export class LearningPathEventService {
  private readonly creationService = inject(LearningPathIdFactory);

  copyEvent(event: LearningUnitEvent): LearningUnitEvent {
    return { ...event, id: this.creationService.createEventId(), conditions: event.conditions.map((condition) => ({ ...condition })) };
  }

  /** Nothing for an edge that mustn't be. */
  prepareCreation(edge: PathEdge, path: LearningPath): PreparedEvent | undefined {
    const source = sourceOf(edge, path);
    const aim = aimOf(edge, path);
    if (!source || !aim || leadsToItself(source, aim)) return undefined;
    if (source.events.some((event) => event.type === 'completion' || hasAim(event, aim))) return undefined;
    const target = nodeOf(edge.target);
    return { source, unitTarget: findUnitByGraphId(path, target), actionTarget: findActionByGraphId(path, target) };
  }

  /** What an edge stands for. */
  findEvent(edge: PathEdge, path: LearningPath): { unit: LearningUnit; event: LearningUnitEvent } | undefined {
    const unit = sourceOf(edge, path);
    const aim = aimOf(edge, path);
    const event = aim && unit?.events.find((candidate) => hasAim(candidate, aim));
    return unit && event && { unit, event };
  }

  removeEvent(edge: PathEdge, path: LearningPath): LearningPath {
    const aim = aimOf(edge, path);
    return aim ? withEvents(path, sourceOf(edge, path), (events) => events.filter((event) => !hasAim(event, aim))) : path;
  }

  /** Its conditions stay. */
  moveEvent(oldEdge: PathEdge, newEdge: PathEdge, path: LearningPath): LearningPath {
    const moved = this.findEvent(oldEdge, path);
    const aim = aimOf(newEdge, path);
    // Of two edges between the same nodes, the second would lie below the first, unseen.
    if (!moved || !aim || nodeOf(oldEdge.source) !== nodeOf(newEdge.source) || this.findEvent(newEdge, path)) return path;
    if (leadsToItself(moved.unit, aim)) return path;
    return withEvents(path, moved.unit, (events) => events.map((event) => (event === moved.event ? { ...event, ...aim } : event)));
  }

  /** @param id the graph id of any node */
  moveUnit({ id, x, y }: GraphPosition & { readonly id: string }, path: LearningPath): LearningPath {
    if (!findUnitByGraphId(path, id)) return path;
    return { ...path, units: path.units.map((unit) => (unitGraphId(unit) === id ? { ...unit, meta: { x, y } } : unit)) };
  }
}

function nodeOf(end: string): string {
  return end.split('#', 1)[0];
}

/** It would be hidden behind its own box, which is also that of the unit's parts. */
function leadsToItself({ id, parent }: LearningUnit, { type, targetId }: Aim): boolean {
  return type === 'unit-unlock' && (targetId === id || targetId === parent);
}

function sourceOf({ source }: PathEdge, path: LearningPath): LearningUnit | undefined {
  return findUnitByGraphId(path, nodeOf(source));
}

/** What events say that lead to the edge's end. */
function aimOf({ target }: PathEdge, path: LearningPath): Aim | undefined {
  const id = nodeOf(target);
  if (id === completionGraphId) return { type: 'completion', targetId: undefined };
  const unit = findUnitByGraphId(path, id);
  if (unit) return { type: 'unit-unlock', targetId: unit.id };
  const action = findActionByGraphId(path, id);
  return action && { type: 'trigger-action', targetId: action.id };
}

function hasAim({ type, targetId }: LearningUnitEvent, aim: Aim): boolean {
  return type === aim.type && (type === 'completion' || targetId === aim.targetId);
}

function withEvents(
  path: LearningPath,
  changed: LearningUnit | undefined,
  change: (events: LearningUnitEvent[]) => LearningUnitEvent[],
): LearningPath {
  if (!changed) return path;
  return { ...path, units: path.units.map((unit) => (unit === changed ? { ...unit, events: change(unit.events) } : unit)) };
}
