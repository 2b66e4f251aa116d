import type { Graph } from '../../editing/graph/graph';
import { hasSingleStartingPoint, startingPoints } from '../../editing/graph/graph-checks';
import { type GraphProblem, findGraphProblem } from '../../editing/graph/graph-problem';

/** Why a survey can't be answered as it is, and where. */
export function findProblem(graph: Graph): GraphProblem | undefined {
  const problem = findGraphProblem(graph);
  if (problem || hasSingleStartingPoint(graph)) return problem;
  return { message: 'Es darf nur eine Startfrage geben', nodes: startingPoints(graph) };
}
