/*
 * Describes the open-ended question task to the editor: how it is read from a request, written
 * back, copied and split into parts. Writing goes through trimPaths, which builds new objects, so
 * the task being edited keeps its whole picture addresses.
 */
import type { EditedOpenEndedQuestions } from '../../../model/editor/content-requests';
import { fileReference } from '../../../model/mappers/file-reference';
import type { OpenEndedQuestionContentRequest } from '../../../model/mappers/records/task.record';
import type { MainKind } from '../content-kind';
import { withoutThumbnail } from '../shared/task';

type Part = EditedOpenEndedQuestions['questions'][number]['answer'];

/** The task as it is saved: while it is edited, its pictures may be named by whole addresses. */
export function trimPaths(task: EditedOpenEndedQuestions): OpenEndedQuestionContentRequest {
  return {
    ...task,
    questions: task.questions.map((question) => ({
      ...question,
      answer: trimmed(question.answer),
      question: trimmed(question.question),
    })),
  };
}

function trimmed(part: Part) {
  // A part that is null or undefined passes through unchanged and is returned as it came.
  const written = part && withoutThumbnail(part);
  const picture = written?.pictureContent;
  return picture ? { ...written, pictureContent: { ...picture, file: fileReference(picture.file) } } : written;
}

export const openEndedQuestionKind: MainKind<'OpenEndedQuestionTaskContent'> = {
  name: 'Freitextaufgabe',
  icon: 'text',
  needsWholePage: true,
  // Answers are known by their question.
  becomeCopy: async ({ questions }) => {
    for (const question of questions) question.id = crypto.randomUUID();
  },
  // A place in either list is the index of the question. A missing part gets an empty object,
  // since leaving it out would shift the parts after it.
  parts: ({ questions }) => ({
    answers: questions.map(({ answer }) => answer ?? {}),
    categories: questions.map(({ question }) => question ?? {}),
  }),
  read: (request) => [request.openEndedQuestionTaskContent],
  write: (request, { content }) => (request.openEndedQuestionTaskContent = trimPaths(content)),
};
