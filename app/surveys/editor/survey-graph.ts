/*
 * Turns a survey into the boxes and lines of a graph. toGraph builds one node for each question
 * and then the edges, and the two fit together only through their connector ids: an edge names the
 * output it leaves and the input it reaches. Both builders must therefore get the same
 * isBranching, or edges would start at outputs that no node has.
 */
import { getAnswerOptionLabels } from '../../core/resources/surveys/survey-label-helpers';
import type { Graph, GraphConnector, GraphEdge, GraphNode, GraphNodeLine } from '../../editing/graph/graph';
import type { Survey, SurveyQuestion } from '../../model/surveys/survey';
import { wrapText } from './wrap-text';

/**
 * A question's box and its connectors are called "q" and its id, the output of an answer "a" and its id. Where a survey branches,
 * each answer leads on by itself; else the question does, for all its answers.
 */
export function toGraph({ questions }: Survey, isBranching: boolean): Graph {
  return {
    nodes: questions.map((question, index) => createQuestionNode(question, index, isBranching)),
    edges: questions.flatMap((question) => createQuestionEdges(question, isBranching)),
    dragConnectionType: 'segment',
  };
}

/** Whether the answers to a question can lead to different ones. */
export function isBranchingSurvey({ questions }: Survey): boolean {
  // Comparing with the first answer is enough: next questions 5, 5, 7 branch, and so do 5 and
  // undefined. A question without answers gives false, since the inner check never runs.
  return questions.some(({ answerOptions }) => answerOptions.some(({ nextQuestion }) => nextQuestion !== answerOptions[0].nextQuestion));
}

export function createQuestionNode(question: SurveyQuestion, index: number, isBranching: boolean): GraphNode {
  const { id, position, content, answerOptions } = question;
  // Labels and options are matched by their place in the list.
  const answerLabels = getAnswerOptionLabels(question).map((label, place) => (answerOptions[place].isFreeText ? 'Freitextfeld' : label));
  // The question is wrapped to the longest answer, but never narrower than 40: with answers of 12
  // and 55 characters it is 55. Answers themselves aren't wrapped.
  const width = Math.max(40, ...answerLabels.map(({ length }) => length));
  // Without text the place counts from one, so index 2 reads "Frage 3". Many lines may end at a
  // question, but an output takes just one, as an answer holds a single nextQuestion.
  const questionLine: GraphNodeLine = {
    texts: wrapText(content.textContent?.text || `Frage ${index + 1}`, width),
    inputs: [connector(`q${id}`, true)],
    outputs: isBranching ? [] : [connector(`q${id}`, false)],
  };
  const separator: GraphNodeLine = { texts: [], inputs: [], outputs: [], border: 'solid' };
  const answerLines = answerOptions.map((option, place) => ({
    texts: [answerLabels[place]],
    inputs: [],
    outputs: [connector(`a${option.id}`, false)],
  }));
  return {
    id: `q${id}`,
    backgroundColor: '#ffee8c',
    x: position.x,
    y: position.y,
    lines: isBranching ? [questionLine, separator, ...answerLines] : [questionLine],
  };
}

export function createQuestionEdges({ id, answerOptions }: SurveyQuestion, isBranching: boolean): GraphEdge[] {
  // Without branches the first answer speaks for all of them. slice also copes with a question
  // that has no answers, which then gets no line.
  const ways = isBranching
    ? answerOptions.map((option) => ({ source: `a${option.id}`, next: option.nextQuestion }))
    : answerOptions.slice(0, 1).map(({ nextQuestion }) => ({ source: `q${id}`, next: nextQuestion }));
  // Only undefined means that nothing follows; an id of 0 would still give the target "q0".
  return ways.flatMap(({ source, next }) => (next === undefined ? [] : { source, target: `q${next}`, connectionType: 'segment' }));
}

function connector(id: string, allowMultiple: boolean): GraphConnector {
  return { id, allowMultiple, categories: ['question'], color: '#2b291a' };
}
