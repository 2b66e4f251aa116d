import type { FlowEdge } from './flow-edges';
import { type FlowInputs, type FlowNode, buildRawNodes, flowColors, nodeHeight, nodeWidth } from './flow-nodes';

const columnGap = 24;
const rowGap = 56;
const margin = 24;
/** Participants see the path at the side of the screen: more boxes side by side couldn't be read there. */
const participantColumns = 2;

/** A box in its place. */
export interface PlacedNode extends FlowNode {
  readonly x: number;
  readonly y: number;
  /** Its middle. */
  readonly cx: number;
}

export interface DrawnEdge {
  readonly key: string;
  readonly path: string;
  readonly stroke: string;
  readonly dashed: boolean;
  readonly markerId: string;
}

export interface FlowGraph {
  readonly nodes: readonly PlacedNode[];
  readonly edges: readonly DrawnEdge[];
  readonly viewBox: string;
  /** Where the picture begins. */
  readonly top: number;
  readonly naturalWidth: number;
}

/** One for each colour of an edge. */
export const arrowHeads = [
  { id: 'lp-arrow-green', color: flowColors.completed.stroke },
  { id: 'lp-arrow-yellow', color: flowColors.inProgress.stroke },
  { id: 'lp-arrow-blue', color: flowColors.open.stroke },
  { id: 'lp-arrow-gray', color: flowColors.locked.stroke },
];

export function layoutGraph(inputs: FlowInputs): FlowGraph {
  const { nodes: rawNodes, edges: rawEdges } = buildRawNodes(inputs);
  const nodes = computeLayout(rawNodes, rawEdges, inputs.monitoringMode ? Infinity : participantColumns);
  const byId = new Map(nodes.map((node) => [node.id, node]));
  const edges = rawEdges.map((edge) => drawEdge(edge, byId.get(edge.source)!, byId.get(edge.target)!));
  // Several events may lead the same way.
  return { nodes, edges: [...new Map(edges.map((edge) => [edge.key, edge])).values()], ...computeViewBox(nodes) };
}

/**
 * In layers, by the longest way that leads to a box; each layer stands centred below the one before.
 * @param columns how many boxes stand side by side; the others of a layer stand below them
 */
export function computeLayout(nodes: readonly FlowNode[], edges: readonly FlowEdge[], columns = Infinity): PlacedNode[] {
  const successors = new Map(nodes.map(({ id }) => [id, edges.filter(({ source }) => source === id).map(({ target }) => target)]));
  const waitsFor = new Map(nodes.map(({ id }) => [id, edges.filter(({ target }) => target === id).length]));
  const ready = nodes.map(({ id }) => id).filter((id) => !waitsFor.get(id));
  // In the order in which they are reached, which is that within a layer.
  const layers = new Map(ready.map((id) => [id, 0]));
  // It grows while it is read.
  for (const id of ready) {
    for (const next of successors.get(id)!) {
      layers.set(next, Math.max(layers.get(next) ?? 0, layers.get(id)! + 1));
      waitsFor.set(next, waitsFor.get(next)! - 1);
      if (waitsFor.get(next) === 0) ready.push(next);
    }
  }
  // Units that open each other in a circle are never reached.
  for (const { id } of nodes) if (!layers.has(id)) layers.set(id, 0);

  const byId = new Map(nodes.map((node) => [node.id, node]));
  const rows: FlowNode[][] = Array.from({ length: Math.max(0, ...layers.values()) + 1 }, () => []);
  for (const [id, layer] of layers) rows[layer].push(byId.get(id)!);

  const places = new Map<string, { x: number; y: number; cx: number }>();
  let y = 0;
  for (const row of rows.flatMap((layer) => inLines(layer, columns))) {
    const width = nodeWidth * row.length + columnGap * (row.length - 1);
    row.forEach(({ id }, index) => {
      const x = (nodeWidth + columnGap) * index - width / 2;
      places.set(id, { x, y, cx: x + nodeWidth / 2 });
    });
    y += Math.max(nodeHeight, ...row.map(({ height }) => height)) + rowGap;
  }
  return nodes.map((node) => ({ ...node, ...places.get(node.id)! }));
}

function inLines<T>(layer: readonly T[], columns: number): (readonly T[])[] {
  return layer.length > columns ? [layer.slice(0, columns), ...inLines(layer.slice(columns), columns)] : [layer];
}

function drawEdge({ source, target, sourceRowIndex }: FlowEdge, from: PlacedNode, to: PlacedNode): DrawnEdge {
  const subBox = sourceRowIndex === undefined ? undefined : from.subLineStates.at(sourceRowIndex);
  const green = flowColors.completed.stroke;
  const gray = flowColors.locked.stroke;
  const stroke = subBox?.completed ? green : to.stroke === gray ? gray : from.stroke;
  const start = subBox
    ? { x: from.x + subBox.x + subBox.width / 2, y: from.y + subBox.y + subBox.height }
    : { x: from.cx, y: from.y + from.height };
  return {
    key: `${source} ${sourceRowIndex ?? ''} ${target}`,
    path: bezier(start, { x: to.cx, y: to.y }),
    stroke,
    dashed: from.stroke !== green && !subBox?.completed,
    markerId: (arrowHeads.find(({ color }) => color === stroke) ?? arrowHeads[2]).id,
  };
}

interface Point {
  x: number;
  y: number;
}

/** Leaves straight down and arrives straight down. */
export function bezier(start: Point, end: Point): string {
  const bend = Math.max(28, 0.4 * Math.abs(end.y - start.y));
  return `M ${start.x} ${start.y} C ${start.x} ${start.y + bend}, ${end.x} ${end.y - bend}, ${end.x} ${end.y}`;
}

function computeViewBox(nodes: readonly PlacedNode[]): Pick<FlowGraph, 'viewBox' | 'top' | 'naturalWidth'> {
  const left = Math.min(...nodes.map(({ x }) => x)) - margin;
  const top = Math.min(...nodes.map(({ y }) => y)) - margin;
  const naturalWidth = Math.max(...nodes.map(({ x }) => x + nodeWidth)) + margin - left;
  const height = Math.max(...nodes.map(({ y, height }) => y + height)) + margin - top;
  return { viewBox: `${left} ${top} ${naturalWidth} ${height}`, top, naturalWidth };
}
