import { setNextQuestion } from '../../core/resources/surveys/survey-label-helpers';
import { findQuestionByTargetId } from '../../core/resources/surveys/survey-answer-filter';
import type { GraphEdgeEnds, GraphEdgeMove, GraphNode } from '../../editing/graph/graph';
import type { Survey, SurveyQuestion } from '../../model/surveys/survey';

/** What staff do to a survey in its graph. Each gives a new survey; what makes no sense leaves it as it is. */

export const MOST_QUESTIONS = 32;

/** Where a new question stands: right of all others. */
export function placeForQuestion({ questions }: Survey): { x: number; y: number } {
  const [first, ...others] = questions;
  if (!first) return { x: 100, y: 100 };
  const { x, y } = others.reduce(
    (rightmost, question) => (question.position.x > rightmost.position.x ? question : rightmost),
    first,
  ).position;
  return { x: x + 250, y };
}

/** Where a survey doesn't branch, the first question that leads nowhere leads to the new one. */
export function withQuestion(survey: Survey, added: SurveyQuestion, isBranching: boolean): Survey {
  const last = isBranching
    ? undefined
    : survey.questions.find(({ answerOptions: [option] }) => option && option.nextQuestion === undefined);
  const questions = survey.questions.map((question) => (question === last ? leadingTo(question, added.id) : question));
  return { ...survey, questions: [...questions, added] };
}

/** Answers refer to the place in the list, which stays. */
export function withChangedQuestion(survey: Survey, changed: SurveyQuestion): Survey {
  return { ...survey, questions: survey.questions.map((question) => (question.id === changed.id ? changed : question)) };
}

export function withMovedQuestion(survey: Survey, { id, x, y }: GraphNode): Survey {
  const question = findQuestionByTargetId(id, survey.questions);
  return question ? withChangedQuestion(survey, { ...question, position: { x, y } }) : survey;
}

export function withEdge(survey: Survey, { source, target }: GraphEdgeEnds): Survey {
  const next = findQuestionByTargetId(target, survey.questions);
  return next && !leadsToItself(next, source) ? linked(survey, source, next.id) : survey;
}

export function withoutEdge(survey: Survey, { source }: GraphEdgeEnds): Survey {
  return linked(survey, source, undefined);
}

export function withMovedEdge(survey: Survey, { from, to }: GraphEdgeMove): Survey {
  const next = findQuestionByTargetId(to.target, survey.questions);
  return next && !leadsToItself(next, to.source) ? withEdge(withoutEdge(survey, from), to) : survey;
}

/** All answers to a question lead where its first one does. */
export function withoutBranches(survey: Survey): Survey {
  return {
    ...survey,
    questions: survey.questions.map((question) =>
      question.answerOptions.length > 1 ? leadingTo(question, question.answerOptions[0].nextQuestion) : question,
    ),
  };
}

/**
 * Answers are stored by the places of questions and options. Whether those that were given to `stored` still mean the same
 * in `edited`.
 */
export function keepsAnswers(stored: Survey, edited: Survey): boolean {
  const keepsPlaces = <T extends { id: number }>(before: readonly T[], after: readonly T[] = []) =>
    before.every(({ id }, place) => after[place]?.id === id);
  return (
    keepsPlaces(stored.questions, edited.questions) &&
    stored.questions.every(({ answerOptions }, place) => keepsPlaces(answerOptions, edited.questions[place].answerOptions))
  );
}

/** The line would be hidden behind its own box. */
function leadsToItself(next: SurveyQuestion, source: string): boolean {
  return setNextQuestion(next, source, undefined) !== next;
}

function linked(survey: Survey, source: string, next: number | undefined): Survey {
  return { ...survey, questions: survey.questions.map((question) => setNextQuestion(question, source, next)) };
}

function leadingTo(question: SurveyQuestion, next: number | undefined): SurveyQuestion {
  return { ...question, answerOptions: question.answerOptions.map((option) => ({ ...option, nextQuestion: next })) };
}
