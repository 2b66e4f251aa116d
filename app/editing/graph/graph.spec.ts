/*
 * Tries the graph functions on tiny graphs written as strings, so that a case reads as its boxes
 * and arrows. aGraph builds the nodes and edges; the table then runs three checks on one graph and
 * compares their results at once. The last test changes a single input by hand and asks which
 * inputs an output may reach.
 */
import { type Graph, type GraphConnector, fittingInputs } from './graph';
import { hasSingleStartingPoint, isCyclic, isFullyConnected } from './graph-checks';

/**
 * Without categories of its own a connector gets 'question', so the outputs and inputs of a plain
 * graph fit each other.
 */
const connector = (id: string, categories = ['question']): GraphConnector => ({ id, categories, allowMultiple: true, color: 'black' });

/** Boxes by name, each with an input and an output of that name; 'A>B' leads from one to the other. */
function aGraph(boxes: string, ...edges: string[]): Graph {
  return {
    nodes: [...boxes].map((id) => ({
      id,
      backgroundColor: 'white',
      x: 0,
      y: 0,
      lines: [{ texts: [id], inputs: [connector(id)], outputs: [connector(id)] }],
    })),
    edges: edges.map((edge) => {
      // 'A>B' gives source 'A' and target 'B'. The ends aren't compared with the boxes, so 'A>X'
      // makes an edge whose target no box has.
      const [source, target] = edge.split('>');
      return { source, target, connectionType: 'segment' };
    }),
    dragConnectionType: 'segment',
  };
}

it.each([
  { case: 'nothing', graph: aGraph(''), cyclic: false, connected: false, oneStart: false },
  { case: 'a single box', graph: aGraph('A'), cyclic: false, connected: true, oneStart: true },
  { case: 'there and back', graph: aGraph('AB', 'A>B', 'B>A'), cyclic: true, connected: true, oneStart: false },
  { case: 'a box that leads to itself', graph: aGraph('AB', 'A>B', 'B>B'), cyclic: true, connected: true, oneStart: true },
  { case: 'two ways to the same end', graph: aGraph('ABC', 'A>B', 'A>C', 'B>C'), cyclic: false, connected: true, oneStart: true },
  { case: 'a circle behind the start', graph: aGraph('ABCD', 'A>B', 'B>C', 'C>D', 'D>B'), cyclic: true, connected: true, oneStart: true },
  { case: 'a box apart', graph: aGraph('ABC', 'A>B'), cyclic: false, connected: false, oneStart: false },
  { case: 'two starts', graph: aGraph('ABC', 'A>B', 'C>B'), cyclic: false, connected: true, oneStart: false },
  { case: 'an edge to nowhere', graph: aGraph('A', 'A>X'), cyclic: false, connected: true, oneStart: true },
  { case: 'ends that say more', graph: aGraph('AB', 'A#1>B#2'), cyclic: false, connected: true, oneStart: false },
])('checks $case', ({ graph, cyclic, connected, oneStart }) => {
  expect([isCyclic(graph), isFullyConnected(graph), hasSingleStartingPoint(graph)]).toEqual([cyclic, connected, oneStart]);
});

it('lets an output lead to the inputs and categories that it names', () => {
  const graph = aGraph('ABC');
  graph.nodes[2].lines[0].inputs = [connector('C', ['end'])];
  expect(fittingInputs(graph, connector('A'))).toEqual(['A', 'B']);
  // 'end' finds C by its category and 'B' finds B by its id. The result follows the order of the
  // nodes, not that of the words.
  expect(fittingInputs(graph, connector('A', ['end', 'B']))).toEqual(['B', 'C']);
  expect(fittingInputs(graph, connector('A', []))).toEqual([]);
});
