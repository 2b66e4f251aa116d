/*
 * Makes the contents of a survey draft and changes it by copying, so the survey that is passed in
 * stays as it was. New questions and options take negative ids from two counters that live as long
 * as the module. Links between questions go by these ids, not by places. A stored file finds its
 * way back through its target: the kind chooses between questions and options, and the id picks
 * the owner.
 */
import type { QuestionContent } from '../../../model/contents/question-content';
import { defaultFontFamily } from '../../../model/options/defaults';
import type { Survey, SurveyAnswerOption, SurveyQuestion } from '../../../model/surveys/survey';
import { type PendingSurveyFile, readTarget } from './pending-survey-file';

/** A survey that is being edited. The service gives its new questions, options and files their ids when it is saved. */

let lastQuestionId = 0;
/**
 * Counts apart from the questions: if the first thing made is a question, it gets -1 and its four
 * options -1 to -4. An id alone therefore doesn't tell a question from an option.
 */
let lastOptionId = 0;

export function createNewQuestionAt(x: number, y: number): SurveyQuestion {
  return {
    id: --lastQuestionId,
    answerOptions: [1, 2, 3, 4].map((number) => createNewQuestionAnswer(number)),
    content: createSimpleContent('Neue Frage'),
    position: { x, y },
    canSelectMultipleAnswers: null,
    displayStyle: null,
  };
}

/**
 * The number serves only the label, and a free text option ignores it.
 */
export function createNewQuestionAnswer(number: number, isFreeText = false): SurveyAnswerOption {
  return {
    id: --lastOptionId,
    content: createSimpleContent(isFreeText ? 'Andere:' : `Antwort ${number}`),
    isFreeText,
    nextQuestion: undefined,
  };
}

export function createSimpleContent(text: string): QuestionContent {
  const style = { bold: false, italic: false, underline: false, color: '#000000', fontFamily: defaultFontFamily, scale: 1 };
  return { textContent: { text, style, position: 'Bottom' } };
}

/** No option leads to the removed question any more. */
export function removeQuestion(survey: Survey, questionId: number): Survey {
  // Options that lead elsewhere stay the same objects.
  const unlinked = (option: SurveyAnswerOption) => (option.nextQuestion === questionId ? { ...option, nextQuestion: undefined } : option);
  const questions = survey.questions.filter(({ id }) => id !== questionId);
  return { ...survey, questions: questions.map((question) => ({ ...question, answerOptions: question.answerOptions.map(unlinked) })) };
}

/** Whether what a file was chosen for is still there. */
export function hasTarget({ questions }: Survey, targetIdentifier: string): boolean {
  const { kind, id } = readTarget(targetIdentifier);
  // Ids are compared only within one list, as a question and an option may share one.
  const owners = kind === 'a' ? questions.flatMap(({ answerOptions }) => answerOptions) : questions;
  return owners.some((owner) => owner.id === id);
}

/** Names a stored file in the content for which it was chosen. */
export function findAndUpdate(survey: Survey, { targetIdentifier, type }: PendingSurveyFile, fileId: string): Survey {
  const { kind, id } = readTarget(targetIdentifier);
  // A thumbnail is set whatever the type of the file. Picture and sound go through `withFile`,
  // which needs a content to write into.
  const updated = <T extends SurveyQuestion | SurveyAnswerOption>(each: T): T =>
    each.id === id
      ? { ...each, content: kind === 't' ? { ...each.content, thumbnailUrl: fileId } : withFile(each.content, type, fileId) }
      : each;
  return {
    ...survey,
    questions: survey.questions.map((question) =>
      kind === 'a' ? { ...question, answerOptions: question.answerOptions.map(updated) } : updated(question),
    ),
  };
}

/**
 * Content that has lost its picture or sound meanwhile doesn't get it back: only the path of an
 * existing one is replaced.
 */
function withFile(content: QuestionContent, type: PendingSurveyFile['type'], fileId: string): QuestionContent {
  const { pictureContent, audioContent } = content;
  if (type === 'picture') return { ...content, pictureContent: pictureContent && { ...pictureContent, filePath: fileId } };
  return { ...content, audioContent: audioContent && { ...audioContent, file: fileId } };
}
