/*
 * Calculates the next state of a question that is being edited, together with the list of its
 * survey's pending files. Each function takes the current state and returns a new one without
 * altering what it was given, so callers can compare and swap whole objects. Content and files are
 * changed in one step: a picture, sound or option that goes takes its pending files with it.
 */
import { type ChangedContent, createNewQuestionAnswer, withAudio, withPicture } from '../../core/resources/surveys/survey-drafts';
import { type PendingSurveyFile, type TargetKind, removeTargetFiles } from '../../core/resources/surveys/survey-target-filter';
import type { NewSound } from '../../editing/simple-contents/new-media.service';
import type { QuestionContent } from '../../model/contents/question-content';
import type { SurveyAnswerOption, SurveyQuestion } from '../../model/surveys/survey';

/** A question and the files of its survey that are still to be stored. */
export interface EditedSurveyQuestion {
  question: SurveyQuestion;
  files: readonly PendingSurveyFile[];
}

/** The question itself or one of its options. */
export type QuestionPart = SurveyQuestion | SurveyAnswerOption;

export const MOST_OPTIONS = 6;

/** Parts are found by their ids: while a file was being loaded, others may have come or gone, or the text may have changed. */
export function withContent(edited: EditedSurveyQuestion, part: QuestionPart, change: Partial<QuestionContent>): EditedSurveyQuestion {
  // Keys in `change` win even when their value is undefined; removing a picture or a sound relies
  // on that.
  const changed = <T extends QuestionPart>(each: T): T => ({ ...each, content: { ...each.content, ...change } });
  const { question } = edited;
  // The change goes onto the current question, not onto `part`, which may be an older copy.
  if (isQuestion(part)) return { ...edited, question: changed(question) };
  // If the option no longer exists, no id matches and the options keep their content.
  const answerOptions = question.answerOptions.map((option) => (option.id === part.id ? changed(option) : option));
  return { ...edited, question: { ...question, answerOptions } };
}

export function withNewPicture(edited: EditedSurveyQuestion, part: QuestionPart, picture: File): EditedSurveyQuestion {
  // The current files go in along with the content, and the list that comes back replaces them as
  // a whole.
  return takeOver(edited, part, (content) => withPicture(picture, content, edited.question, edited.files));
}

export function withNewAudio(edited: EditedSurveyQuestion, part: QuestionPart, sound: NewSound): EditedSurveyQuestion {
  return takeOver(edited, part, (content) => withAudio(sound.file, content, edited.question, edited.files, sound.transcriptionData));
}

/**
 * Clearing the content alone would leave the file in the list, to be stored with the survey
 * although nothing shows it.
 */
export function withoutPicture(edited: EditedSurveyQuestion, part: QuestionPart): EditedSurveyQuestion {
  return withContent(withoutFiles(edited, part, 'p'), part, { pictureContent: undefined });
}

export function withoutAudio(edited: EditedSurveyQuestion, part: QuestionPart): EditedSurveyQuestion {
  return withContent(withoutFiles(edited, part, 'a'), part, { audioContent: undefined });
}

/**
 * The new option goes to the end and is created with its position counted from 1: after three
 * options it gets 4. The number of options is not checked here, so a caller has to compare it with
 * `MOST_OPTIONS` first.
 */
export function withOption(edited: EditedSurveyQuestion, isFreeText: boolean): EditedSurveyQuestion {
  const { question } = edited;
  const added = createNewQuestionAnswer(question.answerOptions.length + 1, isFreeText);
  return { ...edited, question: { ...question, answerOptions: [...question.answerOptions, added] } };
}

/**
 * Drops the option's files of three kinds, while a removed picture or sound drops only its own
 * kind.
 */
export function withoutOption(edited: EditedSurveyQuestion, option: SurveyAnswerOption): EditedSurveyQuestion {
  const { question, files } = withoutFiles(edited, option, 'a', 'p', 't');
  return { files, question: { ...question, answerOptions: question.answerOptions.filter(({ id }) => id !== option.id) } };
}

function takeOver(
  edited: EditedSurveyQuestion,
  part: QuestionPart,
  change: (content: QuestionContent) => ChangedContent,
): EditedSurveyQuestion {
  const { question } = edited;
  // Looks the part up again, so the change starts from its present content. If the option has gone
  // in the meantime, the state is returned as the same object and the late file is discarded.
  const current = isQuestion(part) ? question : question.answerOptions.find(({ id }) => id === part.id);
  if (!current) return edited;
  const { content, files } = change(current.content);
  return { ...withContent(edited, part, content), files };
}

function withoutFiles(edited: EditedSurveyQuestion, part: QuestionPart, ...kinds: TargetKind[]): EditedSurveyQuestion {
  // The letters have separate meanings by position: as a target, "a" stands for an option, while
  // in `kinds` it is what `withoutAudio` passes.
  return { ...edited, files: removeTargetFiles(edited.files, isQuestion(part) ? 'q' : 'a', kinds, part.id) };
}

/**
 * Decided by the key alone, so a question without options still counts as one. An option must
 * never get a property of this name.
 */
function isQuestion(part: QuestionPart): part is SurveyQuestion {
  return 'answerOptions' in part;
}
