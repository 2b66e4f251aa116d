/*
 * Checks the reading of protocols with one sample record in which every list of guesses and
 * answers is filled. The tests alter copies of it and leave the record itself as it is, so their
 * order does not matter. They cover the complete protocol, the ids of H5P exercises and a damaged
 * guess.
 */
import type { PanelLogRecord } from './records/panel-log.record';
import { fromH5pTaskContentDto } from './task-content.mapper';
import { fromTaskResultDto } from './task-result.mapper';

/**
 * The two open-ended answers differ in what their points mean: `null` is not graded yet, 0 is
 * graded without any points.
 */
const record: PanelLogRecord = {
  id: 1,
  status: 'started',
  startedAt: '2024-03-05T09:07:00Z',
  endedAt: null,
  participantId: 'anna',
  panelId: 2,
  result: 50,
  totalPoints: 4,
  gainedPoints: 2,
  multipleChoiceGuesses: [{ contentReferenceId: 3, answers: [0, 2] }],
  orderingTaskGuesses: [{ contentReferenceId: 4, answers: [7, 6] }],
  categoryAssignmentTaskGuesses: [{ contentReferenceId: 5, items: [{ id: 8, categoryIndex: 1 }] }],
  spotTheErrorsTaskGuesses: [{ contentReferenceId: 6, answers: [{ posX: 10, posY: 20 }] }],
  labelingTaskGuesses: [{ contentReferenceId: 7, answers: [{ labelId: 9, text: 'Tasse' }] }],
  h5pTaskGuesses: [{ contentReferenceId: 8, contentId: 8, h5pContentId: '12', library: 'H5P.Quiz', score: 1, maxScore: 2, taskId: 'run' }],
  pageInteractions: [
    {
      contentReferenceId: 9,
      checkboxInteractions: [{ checkboxId: 1, checked: true }],
      inputboxInteractions: [{ inputboxId: 2, text: 'Anna' }],
    },
  ],
  openEndedQuestionTextAnswers: [
    { id: 1, questionId: 'a', contentReferenceId: 10, panelLogId: 1, text: 'Gut', points: null },
    { id: 2, questionId: 'b', contentReferenceId: 10, panelLogId: 1, text: 'Schön', points: 0 },
  ],
};

describe('protocol', () => {
  it('arrives with every answer, those not graded yet without points', () => {
    const result = fromTaskResultDto(record);
    // Only the parts that change are listed: dates, H5P guesses, which move below `answers`, and
    // missing points. `toEqual` ignores classes, so guess objects match the plain records.
    expect(result).toEqual({
      ...record,
      startedAt: new Date(record.startedAt),
      endedAt: undefined,
      h5pTaskGuesses: [{ contentReferenceId: 8, answers: record.h5pTaskGuesses[0] }],
      openEndedQuestionTextAnswers: [
        { ...record.openEndedQuestionTextAnswers[0], points: undefined },
        record.openEndedQuestionTextAnswers[1],
      ],
    });
  });

  it('knows exercises by their text, also from services that give a number', () => {
    const [guess] = record.h5pTaskGuesses;
    // The type promises a text, so the cast through `unknown` is needed to give a number.
    const numbered = { ...record, h5pTaskGuesses: [{ ...guess, h5pContentId: 12 }] } as unknown as PanelLogRecord;
    expect(fromTaskResultDto(numbered).h5pTaskGuesses[0].answers.h5pContentId).toBe('12');
    // The task itself must arrive at the same text, or its guesses could not be assigned to it.
    expect(fromH5pTaskContentDto({ h5pContentId: 12 as unknown as string }).h5pContentId).toBe('12');
  });

  it('still arrives when one of its guesses is damaged', () => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    const [guess] = record.orderingTaskGuesses;
    // The first guess has no `answers`, so copying them throws while it is read. It alone is
    // dropped, and the intact second one remains.
    const damaged = { ...record, orderingTaskGuesses: [{ contentReferenceId: 1 }, guess] } as PanelLogRecord;
    expect(fromTaskResultDto(damaged).orderingTaskGuesses).toEqual([guess]);
    expect(warn).toHaveBeenCalled();
    warn.mockRestore();
  });
});
