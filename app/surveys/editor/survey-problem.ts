import type { Graph, GraphNode } from '../../editing/graph/graph';
import {
  hasSingleStartingPoint,
  isCyclic,
  isFullyConnected,
  nodesApart,
  nodesOnCircles,
  startingPoints,
} from '../../editing/graph/graph-checks';

/** Why a survey can't be answered as it is, and where. */
export interface SurveyProblem {
  message: string;
  nodes: readonly GraphNode[];
}

export function findProblem(graph: Graph): SurveyProblem | undefined {
  if (isCyclic(graph)) return { message: 'Endlosschleife in Graph', nodes: nodesOnCircles(graph) };
  if (!isFullyConnected(graph)) return { message: 'Graph nicht vollständig verbunden', nodes: nodesApart(graph) };
  if (!hasSingleStartingPoint(graph)) return { message: 'Es darf nur eine Startfrage geben', nodes: startingPoints(graph) };
  return undefined;
}
