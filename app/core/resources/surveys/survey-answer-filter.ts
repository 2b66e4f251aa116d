import type { SurveyAnswer, SurveyQuestion } from '../../../model/surveys/survey';

/** What the survey evaluation looks for. Of the fields below the type only its own count. */
export interface SurveyAnswerFilter {
  filterType: 'answer' | 'creationdate' | 'editingdate' | 'link' | 'role';
  /** Places of question and option (type "answer"), else -1. */
  questionIndex: number;
  answerIndex: number;
  /** First and last day (types "creationdate" and "editingdate"). */
  from?: Date;
  to?: Date;
  /** Accepted roles or names of links; none accepts all. */
  roleOrLink?: readonly string[];
}

/** In the editor's graph a question is called "q" and its id. */
export function findQuestionByTargetId(identifier: string, questions: readonly SurveyQuestion[]): SurveyQuestion | undefined {
  return questions.find(({ id }) => `q${id}` === identifier);
}

export function filterSurveyAnswers(answers: readonly SurveyAnswer[], filters: readonly SurveyAnswerFilter[]): SurveyAnswer[] {
  return answers.filter((answer) => filters.every((filter) => passes(answer, filter)));
}

function passes(answer: SurveyAnswer, filter: SurveyAnswerFilter): boolean {
  const isAccepted = (value: string) => !filter.roleOrLink?.length || filter.roleOrLink.includes(value);
  switch (filter.filterType) {
    case 'answer':
      return !!answer.answers
        .find(({ questionIndex }) => questionIndex === filter.questionIndex)
        ?.answerIndices.includes(filter.answerIndex);
    case 'creationdate':
      return isWithin(answer.answeredAt, filter);
    case 'editingdate':
      return isWithin(answer.answerEditedAt ?? answer.answeredAt, filter);
    case 'link':
      return isAccepted(answer.name);
    case 'role':
      return isAccepted(answer.role);
    default:
      return true;
  }
}

/** From the first moment of the first day to the last one of the last day. */
function isWithin(time: Date, { from, to }: SurveyAnswerFilter): boolean {
  return (
    !!from && !!to && time.getTime() >= new Date(from).setHours(0, 0, 0, 0) && time.getTime() <= new Date(to).setHours(23, 59, 59, 999)
  );
}

/** Place of the question to which no answer leads; 0 where all lie on a circle. */
export function getStartQuestionIndex(questions: readonly SurveyQuestion[] | undefined): number {
  const followers = new Set(questions?.flatMap(({ answerOptions }) => answerOptions.map(({ nextQuestion }) => nextQuestion)));
  return Math.max(questions?.findIndex(({ id }) => !followers.has(id)) ?? 0, 0);
}
