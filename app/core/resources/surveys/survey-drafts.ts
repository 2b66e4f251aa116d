import type { AudioContent, TranscriptionData } from '../../../model/contents/audio-content';
import type { QuestionContent } from '../../../model/contents/question-content';
import { FontFamilies } from '../../../model/options/font-families';
import { ScalingMode } from '../../../model/options/scaling-mode';
import type { Survey, SurveyAnswerOption, SurveyQuestion } from '../../../model/surveys/survey';
import { type PendingSurveyFile, type TargetKind, addOrReplaceFile, targetOf } from './survey-target-filter';

/** A survey that is being edited. The service gives its new questions, options and files their ids when it is saved. */

export interface ChangedContent {
  content: QuestionContent;
  files: PendingSurveyFile[];
}

let lastQuestionId = 0;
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

export function createNewQuestionAnswer(number: number, isFreeText = false): SurveyAnswerOption {
  return {
    id: --lastOptionId,
    content: createSimpleContent(isFreeText ? 'Andere:' : `Antwort ${number}`),
    isFreeText,
    nextQuestion: undefined,
  };
}

export function createSimpleContent(text: string): QuestionContent {
  const style = { bold: false, italic: false, underline: false, color: '#000000', fontFamily: FontFamilies[0].value, scale: 1 };
  return { textContent: { text, style, position: 'Bottom' } };
}

export function withPicture(
  picture: File,
  content: QuestionContent,
  question: SurveyQuestion,
  files: readonly PendingSurveyFile[],
): ChangedContent {
  const style = content.pictureContent ? { ...content.pictureContent.style } : { scaleType: ScalingMode.ScaleToFit, size: 0 };
  return {
    content: { ...content, pictureContent: { filePath: URL.createObjectURL(picture), style } },
    files: addFileToFilesDTO('picture', 'p', picture, content, question, files),
  };
}

export function withAudio(
  audio: File,
  content: QuestionContent,
  question: SurveyQuestion,
  files: readonly PendingSurveyFile[],
  transcriptionData?: TranscriptionData,
): ChangedContent {
  const audioContent: AudioContent = { file: URL.createObjectURL(audio), startsAt: 0, volume: 1, transcriptionData };
  return { content: { ...content, audioContent }, files: addFileToFilesDTO('audio', 'a', audio, content, question, files) };
}

/** The content is the question's own or that of one of its options. */
function addFileToFilesDTO(
  type: PendingSurveyFile['type'],
  kind: TargetKind,
  file: File,
  content: QuestionContent,
  question: SurveyQuestion,
  files: readonly PendingSurveyFile[],
): PendingSurveyFile[] {
  if (content === question.content) return addOrReplaceFile(targetOf('q', kind, question.id), type, file, files);
  const option = question.answerOptions.find((each) => each.content === content);
  return option ? addOrReplaceFile(targetOf('a', kind, option.id), type, file, files) : [...files];
}

/** No option leads to the removed question any more. */
export function removeQuestion(survey: Survey, questionId: number): Survey {
  const unlinked = (option: SurveyAnswerOption) => (option.nextQuestion === questionId ? { ...option, nextQuestion: undefined } : option);
  const questions = survey.questions.filter(({ id }) => id !== questionId);
  return { ...survey, questions: questions.map((question) => ({ ...question, answerOptions: question.answerOptions.map(unlinked) })) };
}

/** Whether the question or option for which a file was chosen is still there. */
export function hasTarget({ questions }: Survey, target: string): boolean {
  const owners = target[0] === 'q' ? questions : questions.flatMap(({ answerOptions }) => answerOptions);
  return owners.some(({ id }) => id === Number(target.slice(2)));
}

/** Names the stored file in the content for which it was uploaded. */
export function findAndUpdate(survey: Survey, target: string, fileId: string): Survey {
  const [owner, kind, id] = [target[0], target[1] as TargetKind, Number(target.slice(2))];
  const updated = <T extends SurveyQuestion | SurveyAnswerOption>(each: T): T =>
    each.id === id ? { ...each, content: updateContent(kind, fileId, each.content) } : each;
  return {
    ...survey,
    questions: survey.questions.map((question) =>
      owner === 'q' ? updated(question) : { ...question, answerOptions: question.answerOptions.map(updated) },
    ),
  };
}

function updateContent(kind: TargetKind, fileId: string, content: QuestionContent): QuestionContent {
  const { pictureContent, audioContent } = content;
  if (kind === 't') return { ...content, thumbnailUrl: fileId };
  if (kind === 'p' && pictureContent) return { ...content, pictureContent: { ...pictureContent, filePath: fileId } };
  if (kind === 'a' && audioContent) return { ...content, audioContent: { ...audioContent, file: fileId } };
  return content;
}
