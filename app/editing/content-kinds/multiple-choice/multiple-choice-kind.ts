/*
 * Builds multiple choice questions with four answers each and links the question to its single
 * field in the page's request.
 */
import type { MultipleChoiceAnswerRecord, MultipleChoiceContentRequest } from '../../../model/mappers/records/task.record';
import type { MainKind } from '../content-kind';
import { createTaskStyle, withoutThumbnail } from '../shared/task';
import { createText } from '../text/text-kind';

/**
 * None of the new answers is marked as correct, and none has a text yet.
 */
export function createMultipleChoice(): MultipleChoiceContentRequest {
  return {
    textContent: createText('Neue Frage'),
    style: createTaskStyle(),
    answers: Array.from({ length: 4 }, createMultipleChoiceAnswer),
    hasMultipleCorrectAnswers: false,
    points: 2,
    partialPoints: undefined,
  };
}

/**
 * `Array.from` calls this once for each place, so every answer gets a record of its own; the
 * arguments it passes are ignored.
 */
export function createMultipleChoiceAnswer(): MultipleChoiceAnswerRecord {
  return { style: createTaskStyle(), correct: false };
}

export const multipleChoiceKind: MainKind<'MultipleChoiceContent'> = {
  name: 'Multiple Choice Test',
  icon: 'quiz',
  needsWholePage: true,
  parts: (task) => ({ own: task, answers: task.answers, categories: [] }),
  read: (request) => [request.multipleChoiceContent],
  write: (request, { content }) => (request.multipleChoiceContent = withoutThumbnail(content)),
};
