/** What a graph view draws. Its owner builds a new one after each change. */
export interface Graph {
  nodes: GraphNode[];
  edges: GraphEdge[];
  /** How a line is drawn while somebody draws it. */
  dragConnectionType: GraphConnectionType;
}

export type GraphConnectionType = 'segment' | 'straight' | 'bezier' | 'adaptive-curve';

/** A box. */
export interface GraphNode {
  id: string;
  backgroundColor: string;
  x: number;
  y: number;
  /** From top to bottom. */
  lines: GraphNodeLine[];
}

export interface GraphNodeLine {
  /** One below the other. */
  texts: string[];
  /** On the left. */
  inputs: GraphConnector[];
  /** On the right. */
  outputs: GraphConnector[];
  /** Framed; without texts and connectors it separates the lines around it. */
  border?: 'solid';
}

/** Where edges begin or end. An input may have the id of an output or of its node. */
export interface GraphConnector {
  id: string;
  /** Whether it takes more than one edge. */
  allowMultiple: boolean;
  /** Of an input: those it belongs to. Of an output: ids or categories of the inputs that it may lead to. */
  categories: string[];
  color: string;
}

/** Ids of an output and of the input that it leads to. Between two of them there is one edge at most. */
export interface GraphEdgeEnds {
  source: string;
  target: string;
}

export interface GraphEdge extends GraphEdgeEnds {
  connectionType: GraphConnectionType;
  /** What stands on its label; without text and icon it has none. */
  text?: string;
  iconPath?: string;
  backgroundColor?: string;
}

/** The end of an edge was taken to another input. */
export interface GraphEdgeMove {
  from: GraphEdgeEnds;
  to: GraphEdgeEnds;
}

/** For a node or for the label of an edge. */
export interface GraphContextMenuEvent {
  event: MouseEvent;
  node?: GraphNode;
  edge?: GraphEdge;
}

/** Ids of the inputs to which an output may lead. */
export function fittingInputs({ nodes }: Graph, { categories }: GraphConnector): string[] {
  const inputs = nodes.flatMap(({ lines }) => lines.flatMap((line) => line.inputs));
  return inputs.filter((input) => categories.some((word) => word === input.id || input.categories.includes(word))).map(({ id }) => id);
}
