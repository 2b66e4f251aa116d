import type { Graph, GraphNode } from './graph';
import { isCyclic, isFullyConnected, nodesApart, nodesOnCircles } from './graph-checks';

/** Why nobody could go through a graph as it is, and where. */
export interface GraphProblem {
  message: string;
  nodes: readonly GraphNode[];
}

export function findGraphProblem(graph: Graph): GraphProblem | undefined {
  if (isCyclic(graph)) return { message: 'Endlosschleife in Graph', nodes: nodesOnCircles(graph) };
  if (!isFullyConnected(graph)) return { message: 'Graph nicht vollständig verbunden', nodes: nodesApart(graph) };
  return undefined;
}

/** For people who build the graph: what is wrong is marked where it is, and told with the names of the boxes concerned. */
export function withProblem(graph: Graph, problem: GraphProblem | undefined): { graph: Graph; message?: string } {
  if (!problem) return { graph };
  const wrong = problem.nodes;
  const names = wrong.map(({ lines }) => `„${lines[0].texts.join(' ')}“`).join(', ');
  return {
    graph: { ...graph, nodes: graph.nodes.map((node) => (wrong.includes(node) ? { ...node, backgroundColor: '#ffc9c4' } : node)) },
    message: [problem.message, names].filter(Boolean).join(': '),
  };
}
