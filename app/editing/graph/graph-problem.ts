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

/** With the names of the boxes concerned. */
export function problemText({ message, nodes }: GraphProblem): string {
  const names = nodes.map(({ lines }) => `„${lines[0].texts.join(' ')}“`);
  return [message, names.join(', ')].filter(Boolean).join(': ');
}

/** What is wrong is also to be seen where it is. */
export function withMarkedProblem(graph: Graph, problem: GraphProblem | undefined): Graph {
  const wrong = problem?.nodes ?? [];
  return { ...graph, nodes: graph.nodes.map((node) => (wrong.includes(node) ? { ...node, backgroundColor: '#ffc9c4' } : node)) };
}
