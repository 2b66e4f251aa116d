/*
 * Turns the record of a protocol into a `TaskResult`, with times as `Date` and most guesses as
 * objects of their classes. Each list goes through `readEach` together with a function that builds
 * one entry; if that function fails, the entry is lost but the protocol still arrives. Nothing is
 * shared between the lists, so damage in one does not affect another.
 */
import {
  CategoryAssignmentGuess,
  CategoryAssignmentItemGuess,
  GuessPosition,
  H5pTaskGuess,
  H5pTaskScore,
  LabelAnswer,
  LabelingGuess,
  MultipleChoiceGuess,
  OrderingGuess,
  SpotTheErrorsGuess,
} from '../tasks/guesses';
import type { TaskResult } from '../tasks/task-result';
import { given, readDateText, readEach, readMoment } from './reading';
import type { PanelLogRecord } from './records/panel-log.record';

/** Protocols are never sent back, so a guess that can't be read is left out. */
export function fromTaskResultDto(record: PanelLogRecord): TaskResult {
  // The functions below do not replace missing lists: for a guess like `{ contentReferenceId: 1
  // }`, spreading or mapping `undefined` throws, and this is what gets it left out. With `?? []`
  // it would instead appear as a guess without answers. `status` is only cast, so an unknown text
  // passes through. A missing end gives `undefined`. In open-ended answers `null` points become
  // `undefined`, while 0 stays and means graded.
  return {
    id: record.id,
    status: record.status as TaskResult['status'],
    startedAt: new Date(readDateText(record.startedAt, 'start of a protocol')),
    endedAt: record.endedAt ? readMoment(record.endedAt) : undefined,
    participantId: record.participantId,
    result: given(record.result, 0, 'result of a protocol'),
    panelId: record.panelId,
    totalPoints: given(record.totalPoints, 0, 'points of a protocol'),
    gainedPoints: given(record.gainedPoints, 0, 'points gained in a protocol'),
    multipleChoiceGuesses: readEach(
      record.multipleChoiceGuesses,
      'multiple-choice guesses',
      ({ contentReferenceId, answers }) => new MultipleChoiceGuess(contentReferenceId, [...answers]),
    ),
    orderingTaskGuesses: readEach(
      record.orderingTaskGuesses,
      'ordering guesses',
      ({ contentReferenceId, answers }) => new OrderingGuess(contentReferenceId, [...answers]),
    ),
    categoryAssignmentTaskGuesses: readEach(
      record.categoryAssignmentTaskGuesses,
      'category assignment guesses',
      ({ contentReferenceId, items }) =>
        new CategoryAssignmentGuess(
          contentReferenceId,
          items.map(({ id, categoryIndex }) => new CategoryAssignmentItemGuess(id, categoryIndex)),
        ),
    ),
    spotTheErrorsTaskGuesses: readEach(
      record.spotTheErrorsTaskGuesses,
      'spot-the-errors guesses',
      ({ contentReferenceId, answers }) =>
        new SpotTheErrorsGuess(
          contentReferenceId,
          answers.map(({ posX, posY }) => new GuessPosition(posX, posY)),
        ),
    ),
    labelingTaskGuesses: readEach(
      record.labelingTaskGuesses,
      'labelling guesses',
      ({ contentReferenceId, answers }) =>
        new LabelingGuess(
          contentReferenceId,
          answers.map(({ labelId, text }) => new LabelAnswer(labelId, text)),
        ),
    ),
    h5pTaskGuesses: readEach(record.h5pTaskGuesses, 'H5P guesses', (guess) => {
      // Taken apart here because the record is flat, while the model nests the score in the guess.
      const { contentReferenceId, contentId, h5pContentId, library, score, maxScore, taskId } = guess;
      // The reference goes into both the guess and its score. The id becomes a text as in
      // `fromH5pTaskContentDto`, so 12 and '12' mean the same exercise, and a score of '1' becomes
      // the number 1.
      return new H5pTaskGuess(
        contentReferenceId,
        // The H5P library may have sent its scores as texts.
        new H5pTaskScore(contentId, contentReferenceId, String(h5pContentId), library, Number(score), Number(maxScore), taskId),
      );
    }),
    pageInteractions: readEach(record.pageInteractions, 'page interactions', (interaction) => ({
      contentReferenceId: interaction.contentReferenceId,
      checkboxInteractions: interaction.checkboxInteractions.map(({ checkboxId, checked }) => ({ checkboxId, checked })),
      inputboxInteractions: interaction.inputboxInteractions.map(({ inputboxId, text }) => ({ inputboxId, text })),
    })),
    openEndedQuestionTextAnswers: readEach(record.openEndedQuestionTextAnswers, 'open-ended answers', (answer) => ({
      ...answer,
      points: answer.points ?? undefined,
    })),
  };
}
