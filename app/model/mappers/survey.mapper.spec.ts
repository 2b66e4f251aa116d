/*
 * Checks how surveys and their answers are read: what a question leaves `null` for the survey to
 * decide, what falls back to a default, and how an optional time of change is converted. Both
 * tests hand partial records straight to the mappers and compare the resulting models.
 */
import { SurveyDisplayStyle } from '../contents/survey-display-style';
import { fromSurveyAnswerDto, fromSurveyDto } from './survey.mapper';

describe('surveys', () => {
  it('leave to the survey what a question does not say', () => {
    // Keeps the expected warning out of the output and records it for the check below.
    const log = vi.spyOn(console, 'warn').mockReturnValue();
    const option = { id: 3, content: {}, isFreeText: true, nextQuestion: null };
    const question = { id: 2, content: { textContent: { text: 'Wie geht es?' } }, answerOptions: [option], displayStyle: null };
    // The same question twice, first with the style `null`, then with 'row'; the survey itself
    // names no style.
    const survey = fromSurveyDto({ data: { id: 1, questions: [question, { ...question, displayStyle: 'row' }] } }, 'p/');
    expect(survey.displayStyle).toBe(SurveyDisplayStyle.Grid);
    // The second argument is the value as it arrived, not the `Grid` that replaces it.
    expect(log).toHaveBeenCalledWith('unknown displaystyle for survey', undefined);
    expect(survey.questions.map(({ displayStyle }) => displayStyle)).toEqual([null, SurveyDisplayStyle.Row]);
    expect(survey.questions[0]).toMatchObject({ canSelectMultipleAnswers: null, content: { textContent: { text: 'Wie geht es?' } } });
    expect(survey.questions[0].answerOptions[0].nextQuestion).toBeUndefined();
    log.mockRestore();
  });

  it('have answers with and without a later change', () => {
    const entry = { questionIndex: 0, answerIndices: [1], texts: [{ text: 'Gut', index: 1 }] };
    const record = { id: 1, role: 'Betrachter', name: 'Link', panelId: 2, answeredAt: '2025-01-02T03:04:05Z', answerInformation: [entry] };
    // `null` in the record has to become `undefined` in the model.
    expect(fromSurveyAnswerDto({ ...record, answerEditedAt: null })).toMatchObject({ answerEditedAt: undefined, answers: [entry] });
    expect(fromSurveyAnswerDto({ ...record, answerEditedAt: '2025-02-02T03:04:05Z' }).answerEditedAt).toEqual(
      new Date('2025-02-02T03:04:05Z'),
    );
  });
});
