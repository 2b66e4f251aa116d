import type { SurveyAnswerFilter } from '../../core/resources/surveys/survey-answer-filter';
import {
  collectFreeTextAnswers,
  getAnswerLabel,
  getAnswerOptionLabels,
  getQuestionLabel,
} from '../../core/resources/surveys/survey-label-helpers';
import type { Survey, SurveyAnswer, SurveyQuestion, SurveyQuestionAnswer } from '../../model/surveys/survey';

/** Of a free-text option so many texts are listed. */
const SHOWN_TEXTS = 15;

/** How often an option was chosen. */
export interface OptionResult {
  name: string;
  /** Answered in one's own words. */
  isFreeText: boolean;
  count: number;
  /** Per cent of those who answered the question, rounded. Where several answers are allowed, they add up to more than 100. */
  share: number;
  color: string;
  /** What people have written. */
  texts: readonly string[];
}

export function createEvaluationFilter(filterType: SurveyAnswerFilter['filterType']): SurveyAnswerFilter {
  return { filterType, questionIndex: -1, answerIndex: -1 };
}

/** One day stands for both; without any there is nothing to look for. */
export function periodFilter(filterType: 'creationdate' | 'editingdate', first?: Date, last?: Date): SurveyAnswerFilter[] {
  return first || last ? [{ ...createEvaluationFilter(filterType), from: first ?? last, to: last ?? first }] : [];
}

export function answersOfQuestion(questionIndex: number, answers: readonly SurveyAnswer[]): SurveyQuestionAnswer[] {
  return answers.flatMap((answer) => answer.answers.find((each) => each.questionIndex === questionIndex) ?? []);
}

export function resultsOfQuestion(
  question: SurveyQuestion,
  questionIndex: number,
  answers: readonly SurveyAnswer[],
  maxTexts = SHOWN_TEXTS,
): OptionResult[] {
  const entries = answersOfQuestion(questionIndex, answers);
  const texts = collectFreeTextAnswers(questionIndex, question, answers, maxTexts);
  return getAnswerOptionLabels(question).map((name, option) => {
    const count = entries.filter(({ answerIndices }) => answerIndices.includes(option)).length;
    const share = entries.length ? Math.round((count * 100) / entries.length) : 0;
    const { isFreeText } = question.answerOptions[option];
    return { name, isFreeText, count, share, color: getColorForAnswer(isFreeText ? '' : name), texts: texts[option] };
  });
}

/** Whether people may choose several answers to a question. */
export function allowsSeveral(survey: Survey, question: SurveyQuestion): boolean {
  return question.canSelectMultipleAnswers ?? survey.canSelectMultipleAnswers;
}

/** An option that is looked for already is let go. Where only one can be chosen, it takes the place of another. */
export function toggleAnswerFilter(
  filters: readonly SurveyAnswerFilter[],
  questionIndex: number,
  answerIndex: number,
  isOneOfSeveral: boolean,
): SurveyAnswerFilter[] {
  const isMeant = (filter: SurveyAnswerFilter) => filter.questionIndex === questionIndex && filter.answerIndex === answerIndex;
  if (filters.some(isMeant)) return filters.filter((filter) => !isMeant(filter));
  const others = filters.filter((filter) => isOneOfSeveral || filter.questionIndex !== questionIndex);
  return [...others, { filterType: 'answer', questionIndex, answerIndex }];
}

/** What somebody answered to a question, in one line. */
export function formatQuestionAnswer(answer: SurveyAnswer, question: SurveyQuestion, questionIndex: number): string {
  const [entry] = answersOfQuestion(questionIndex, [answer]);
  if (!entry) return '';
  const labels = getAnswerOptionLabels(question);
  return entry.answerIndices
    .map((option) => {
      const label = labels[option] ?? getAnswerLabel(question, option);
      const text = entry.texts.find(({ index }) => index === option)?.text;
      return text ? `${label}${label.endsWith(':') ? '' : ':'} ${text}` : label;
    })
    .join('; ');
}

/** For spreadsheets: each question, below it its options with their counts and shares, and below these what people have written. */
export function toRows({ questions }: Survey, answers: readonly SurveyAnswer[]): (string | number)[][] {
  return questions.flatMap((question, index) => [
    [getQuestionLabel(question, index + 1), '', ''],
    ...resultsOfQuestion(question, index, answers, Infinity).flatMap(({ name, count, share, texts }) => [
      [name, count, `${share}%`],
      ...texts.map((text) => [`„${text}“`, '', '']),
    ]),
  ]);
}

/** In the order in which they first appear. */
export function distinct(values: readonly string[]): string[] {
  return [...new Set(values)];
}

export function clampToLength(text: string, length: number): string {
  return text.length <= length + 1 ? text : `${text.slice(0, length)}…`;
}

export function getColorForRole(role: string): string {
  return { Betrachter: '#2196f3', Terminal: '#fbc02d', Teilnehmer: '#4caf50' }[role] ?? '#607d8b';
}

function getColorForAnswer(label: string): string {
  return { ja: '#87c55f', nein: '#fe88b1' }[label.toLowerCase()] ?? '#66c5cc';
}
