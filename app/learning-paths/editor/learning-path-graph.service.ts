/*
 * Turns a learning path into plain graph data and keeps no state besides its colours.
 * `createGraph` makes the boxes first, then the lines, and finally drops lines that find no input
 * among the boxes. Both sides meet through graph ids: connectors carry the id of a unit, a part or
 * an action, and lines name these ids. That is why a line can start at a part, although the part
 * is drawn inside the box of another unit.
 */
import { Injectable } from '@angular/core';
import type { Graph, GraphConnector, GraphEdge, GraphNode, GraphNodeLine } from '../../editing/graph/graph';
import type { GraphProblem } from '../../editing/graph/graph-problem';
import type { LearningConditionType } from '../../model/learning-paths/learning-condition-types';
import {
  type GraphPosition,
  type LearningAction,
  type LearningCondition,
  type LearningPath,
  type LearningUnit,
  type LearningUnitEvent,
  type LearningUnitReferenceType,
  actionGraphId,
  completionGraphId,
  conditionText,
  unitGraphId,
} from '../../model/learning-paths/learning-path';

/** Draws learning paths: a box for each unit, action and the completion, a line for each event. */
@Injectable({ providedIn: 'root' })
export class LearningPathGraphService {
  /** Units within others have no box of their own. */
  readonly unitColorMap: Readonly<Record<LearningUnitReferenceType, string>> = {
    learningpath: '#fafad2',
    panel: '#e0ffff',
    subpanel: '',
    subfolder: '',
  };
  readonly actionColor = '#f7d2fa';

  createGraph({ units, actions, completion }: LearningPath): Graph {
    // The kind decides what is a part; which box it goes into is decided later by `parent`.
    const isPart = ({ referenceType }: LearningUnit) => referenceType === 'subpanel' || referenceType === 'subfolder';
    const parts = units.filter(isPart);
    const nodes = [
      ...units.filter((unit) => !isPart(unit)).map((unit) => this.createUnitNode(unit, parts)),
      ...actions.map((action) => this.createActionNode(action)),
      this.createCompletion(completion),
    ];
    // Lines are made from `units`, not just from those with a box, because parts have events of
    // their own.
    return {
      nodes,
      edges: drawable(
        units.flatMap((unit) => this.createUnitEdges(unit)),
        nodes,
      ),
      dragConnectionType: 'segment',
    };
  }

  /** The units that it names may have been removed since it was made. */
  findEmptyCertificate({ actions }: LearningPath, { nodes }: Graph): GraphProblem | undefined {
    // Actions without `certificateAction` compare undefined with 0 and so are passed over.
    const empty = actions.filter(({ certificateAction }) => certificateAction?.units.length === 0).map(actionGraphId);
    return empty.length ? { message: 'Zertifikat ohne Lerneinheit', nodes: nodes.filter(({ id }) => empty.includes(id)) } : undefined;
  }

  createUnitEdges(unit: LearningUnit): GraphEdge[] {
    const source = unitGraphId(unit);
    const eventsOf = (type: LearningUnitEvent['type']) => unit.events.filter((event) => event.type === type);
    const edgesTo = (type: 'unit-unlock' | 'trigger-action', graphId: (target: { id: number }) => string) =>
      eventsOf(type).flatMap((event) =>
        event.targetId === undefined ? [] : this.createEventEdge(event, source, graphId({ id: event.targetId })),
      );
    // An event without a target is skipped for the first two types. Completion needs none, as
    // there is just one end.
    return [
      ...edgesTo('unit-unlock', unitGraphId),
      ...edgesTo('trigger-action', actionGraphId),
      ...eventsOf('completion').map((event) => this.createEventEdge(event, source, completionGraphId)),
    ];
  }

  /**
   * Three conditions give the first one's text and ' & 2 weitere'; the icon too comes from the
   * first. Without conditions the text is empty and there is no icon.
   */
  createEventEdge({ conditions }: LearningUnitEvent, source: string, target: string): GraphEdge {
    const [first] = conditions;
    const more = conditions.length > 1 ? ` & ${conditions.length - 1} weitere` : '';
    return {
      source,
      target,
      connectionType: 'segment',
      text: (first ? this.createConditionText(first) : '') + more,
      iconPath: first && this.createIconPath(first.conditionType),
      backgroundColor: 'rgba(255,255,255, 0.9)',
    };
  }

  createConditionText(condition: LearningCondition): string {
    // For a yes-or-no condition there is no amount to write, so the icon has to tell it.
    return condition.conditionType.isYesOrNo ? '' : conditionText(condition);
  }

  createIconPath({ icon }: LearningConditionType): string {
    return `./assets/icons/${icon}.svg`;
  }

  /** @param candidates units that may be parts of this one */
  createUnitNode(unit: LearningUnit, candidates: readonly LearningUnit[]): GraphNode {
    const id = unitGraphId(unit);
    const parts = candidates.filter(({ parent }) => parent === unit.id);
    // A line that is there already must be seen, else nobody could take it away.
    const leadsOn = ({ events }: LearningUnit, usually: boolean) => usually || events.length > 0;
    // A unit without parts leads on by itself. With parts, its own output appears only if it has
    // events already.
    const firstLine: GraphNodeLine = {
      texts: [unit.name],
      inputs: this.createUnitConnections(id, 'in'),
      outputs: leadsOn(unit, !parts.length) ? this.createUnitConnections(id, 'out') : [],
    };
    const separator: GraphNodeLine = { texts: [], inputs: [], outputs: [], border: 'solid' };
    // Parts get no inputs, so a line that aims at a part is dropped by `drawable`. Subfolders lead
    // on only where they have events already.
    const partLines = parts.map((part) => ({
      texts: [part.name],
      inputs: [],
      outputs: leadsOn(part, part.referenceType === 'subpanel') ? this.createUnitConnections(unitGraphId(part), 'out') : [],
    }));
    return {
      id,
      ...unit.meta,
      backgroundColor: this.unitColorMap[unit.referenceType],
      lines: parts.length ? [firstLine, separator, ...partLines] : [firstLine],
    };
  }

  createActionNode(action: LearningAction): GraphNode {
    const id = actionGraphId(action);
    const line = { texts: [this.createActionText(action)], inputs: this.createActionConnections(id), outputs: [] };
    return { id, ...action.position, backgroundColor: this.actionColor, lines: [line] };
  }

  createCompletion({ x, y }: GraphPosition): GraphNode {
    const line = { texts: ['Abgeschlossen'], inputs: this.createUnitConnections(completionGraphId, 'in'), outputs: [] };
    return { id: completionGraphId, x, y, backgroundColor: '#a6eca5', lines: [line] };
  }

  /**
   * An output has both categories, so it shares one with the input of a unit, of the end and of an
   * action.
   */
  createUnitConnections(id: string, direction: 'in' | 'out'): GraphConnector[] {
    return [connector(id, direction === 'in' ? ['Unit'] : ['Unit', 'Action'])];
  }

  createActionConnections(id: string): GraphConnector[] {
    return [connector(id, ['Action'])];
  }

  createActionText({ actionType, certificateAction }: LearningAction): string {
    if (actionType === 'send-mail') return 'E-Mail versenden';
    if (actionType === 'http-request') return 'API-Anfrage';
    if (!certificateAction) return '';
    const { certificate, units } = certificateAction;
    const [first, second] = units.map(({ name }) => `'${name}'`);
    // The number of units picks the wording, with 3 standing for three or more: four units give
    // the first name and '& 3 weitere'. The texts are all built beforehand, so those not picked
    // may contain undefined names.
    const forUnits = [
      '',
      ` für Einheit ${first}`,
      ` für Einheiten ${first} & ${second}`,
      ` für Einheit ${first} & ${units.length - 1} weitere`,
    ][Math.min(units.length, 3)];
    return `Zertifikat '${certificate.name}'${forUnits} erstellen`;
  }
}

function connector(id: string, categories: string[]): GraphConnector {
  return { id, categories, color: '#6c7aed', allowMultiple: true };
}

/** Older paths may lead to what is gone, or twice to the same: the view can't draw that. */
function drawable(edges: readonly GraphEdge[], nodes: readonly GraphNode[]): GraphEdge[] {
  // Collects the connector ids that accept lines: boxed units, actions and the end.
  const inputs = new Set(nodes.flatMap(({ lines }) => lines.flatMap((line) => line.inputs.map(({ id }) => id))));
  const ends = edges.map(({ source, target }) => `${source}>${target}`);
  // A line stays if its target has an input and it is the first with these ends. Two events from 1
  // to the end both read '1>end', so just the first is drawn.
  return edges.filter(({ target }, place) => inputs.has(target) && ends.indexOf(ends[place]) === place);
}
