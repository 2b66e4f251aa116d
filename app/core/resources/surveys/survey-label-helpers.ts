import type { SurveyAnswer, SurveyQuestion } from '../../../model/surveys/survey';
import { removeParenthesizedText } from '../../platform/cache/remove-parenthesized-text';

export function getQuestionLabel({ content }: SurveyQuestion, number: number): string {
  return content.textContent?.text || `Frage ${number}`;
}

export function getAnswerLabel({ answerOptions }: SurveyQuestion, position: number): string {
  return answerOptions[position]?.content.textContent?.text || `Antwort ${position + 1}`;
}

/** Without what stands in brackets, unless the answers couldn't be told apart then. */
export function getAnswerOptionLabels(question: SurveyQuestion): string[] {
  const whole = question.answerOptions.map((_, position) => getAnswerLabel(question, position));
  const short = whole.map((label) => removeParenthesizedText(label).trim());
  return short.map((label, position) => (label && short.indexOf(label) === short.lastIndexOf(label) ? label : whole[position]));
}

/**
 * The questions that can still come, those of `order` (places of questions) from `position` on included.
 */
export function getReachableQuestions(order: readonly number[], position: number, questions: readonly SurveyQuestion[]): SurveyQuestion[] {
  const byId = new Map(questions.map((question) => [question.id, question]));
  const pending = order.slice(position).map((index): SurveyQuestion | undefined => questions[index]);
  const reached = new Set<SurveyQuestion>();
  while (pending.length > 0) {
    const question = pending.pop();
    if (!question || reached.has(question)) continue;
    reached.add(question);
    const next = new Set(question.answerOptions.flatMap(({ nextQuestion }) => nextQuestion ?? []));
    pending.push(...[...next].map((id) => byId.get(id)));
  }
  return [...reached];
}

/** The texts given for each option of a question. Of more than `max` + 1 the first `max` are shown and the rest is counted. */
export function collectFreeTextAnswers(
  questionIndex: number,
  { answerOptions }: SurveyQuestion,
  answers: readonly SurveyAnswer[],
  max: number,
): string[][] {
  const given = answers.flatMap((answer) => answer.answers.find((each) => each.questionIndex === questionIndex)?.texts ?? []);
  return answerOptions.map((_, position) => {
    const texts = given.flatMap(({ index, text }) => (index === position && text.trim() ? text : []));
    return texts.length > max + 1 ? [...texts.slice(0, max), `und ${texts.length - max} weitere Antworten`] : texts;
  });
}

/**
 * Leads one option (`source` is "a" and its id) or all options of the question ("q" and its id) to another question, or
 * nowhere.
 */
export function setNextQuestion(question: SurveyQuestion, source: string, nextQuestion: number | undefined): SurveyQuestion {
  const isMeant = ({ id }: { id: number }) => source === `q${question.id}` || source === `a${id}`;
  if (!question.answerOptions.some(isMeant)) return question;
  return { ...question, answerOptions: question.answerOptions.map((option) => (isMeant(option) ? { ...option, nextQuestion } : option)) };
}
