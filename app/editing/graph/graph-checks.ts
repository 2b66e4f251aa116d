import type { Graph, GraphEdgeEnds, GraphNode } from './graph';

/** Whether somebody who follows the edges can come back to where he was. */
export function isCyclic({ nodes, edges }: Graph): boolean {
  const byId = new Map(nodes.map((node) => [node.id, node]));
  const visited = new Set<GraphNode>();
  const path = new Set<GraphNode>();
  const leadsBack = (node: GraphNode): boolean => {
    visited.add(node);
    path.add(node);
    const followers = edgesFrom(node, edges).flatMap(({ target }) => byId.get(idOf(target)) ?? []);
    const isBack = followers.some((follower) => path.has(follower) || (!visited.has(follower) && leadsBack(follower)));
    path.delete(node);
    return isBack;
  };
  return nodes.some((node) => !visited.has(node) && leadsBack(node));
}

/** Whether all nodes hang together, whichever way the edges lead. */
export function isFullyConnected({ nodes, edges }: Graph): boolean {
  const bothWays = [...edges, ...edges.map(({ source, target }) => ({ source: target, target: source }))];
  const reached = new Set(nodes.slice(0, 1));
  // A set also gives what is added while it is read.
  for (const node of reached) {
    for (const { target } of edgesFrom(node, bothWays)) {
      const neighbour = nodes.find((each) => connectorIds(each).includes(idOf(target)));
      if (neighbour) reached.add(neighbour);
    }
  }
  return nodes.length > 0 && reached.size === nodes.length;
}

/** Whether there is exactly one input to which nothing leads. */
export function hasSingleStartingPoint({ nodes, edges }: Graph): boolean {
  const targets = new Set(edges.map(({ target }) => target));
  const inputs = nodes.flatMap(({ lines }) => lines.flatMap((line) => line.inputs));
  return inputs.filter(({ id }) => !targets.has(id)).length === 1;
}

function edgesFrom(node: GraphNode, edges: readonly GraphEdgeEnds[]): GraphEdgeEnds[] {
  const ids = connectorIds(node);
  return edges.filter(({ source }) => ids.includes(idOf(source)));
}

function connectorIds({ lines }: GraphNode): string[] {
  return lines.flatMap(({ inputs, outputs }) => [...inputs, ...outputs].map(({ id }) => id));
}

/** The end of an edge may say more about itself after a "#". */
function idOf(end: string): string {
  return end.split('#', 1)[0];
}
