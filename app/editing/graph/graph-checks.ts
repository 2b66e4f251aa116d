import type { Graph, GraphEdgeEnds as Ends, GraphNode } from './graph';

/** Whether somebody who follows the edges can come back to where he was. */
export function isCyclic(graph: Graph): boolean {
  return nodesOnCircles(graph).length > 0;
}

/** Whether all nodes hang together, whichever way the edges lead. */
export function isFullyConnected(graph: Graph): boolean {
  return graph.nodes.length > 0 && nodesApart(graph).length === 0;
}

/** Whether there is exactly one input to which nothing leads. */
export function hasSingleStartingPoint(graph: Graph): boolean {
  return startingPoints(graph).length === 1;
}

export function nodesOnCircles({ nodes, edges }: Graph): GraphNode[] {
  const byId = new Map(nodes.map((node) => [node.id, node]));
  const next = followers(nodes, edges, (id) => byId.get(id));
  return nodes.filter((node) => reachedFrom(next.get(node) ?? [], next).has(node));
}

/** Those that don't hang together with the first one. */
export function nodesApart({ nodes, edges }: Graph): GraphNode[] {
  const bothWays = [...edges, ...edges.map(({ source, target }) => ({ source: target, target: source }))];
  const neighbours = followers(nodes, bothWays, (id) => nodes.find((node) => connectorIds(node).includes(id)));
  const reached = reachedFrom(nodes.slice(0, 1), neighbours);
  return nodes.filter((node) => !reached.has(node));
}

/** The nodes of all inputs to which nothing leads. */
export function startingPoints({ nodes, edges }: Graph): GraphNode[] {
  const targets = new Set(edges.map(({ target }) => target));
  return nodes.flatMap((node) => node.lines.flatMap(({ inputs }) => inputs.flatMap(({ id }) => (targets.has(id) ? [] : node))));
}

type Followers = ReadonlyMap<GraphNode, readonly GraphNode[]>;

function followers(nodes: readonly GraphNode[], edges: readonly Ends[], nodeAt: (id: string) => GraphNode | undefined): Followers {
  return new Map(
    nodes.map((node) => {
      const ids = connectorIds(node);
      return [node, edges.flatMap(({ source, target }) => (ids.includes(idOf(source)) ? (nodeAt(idOf(target)) ?? []) : []))];
    }),
  );
}

function reachedFrom(starts: readonly GraphNode[], next: Followers): Set<GraphNode> {
  const reached = new Set(starts);
  // A set also gives what is added while it is read.
  for (const node of reached) for (const follower of next.get(node) ?? []) reached.add(follower);
  return reached;
}

function connectorIds({ lines }: GraphNode): string[] {
  return lines.flatMap(({ inputs, outputs }) => [...inputs, ...outputs].map(({ id }) => id));
}

/** The end of an edge may say more about itself after a "#". */
function idOf(end: string): string {
  return end.split('#', 1)[0];
}
