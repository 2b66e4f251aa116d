/*
 * Tests the survey helpers with small made-up surveys, and the saving of files with a replaced
 * upload and core service. Most surveys come from `questionsLeadingTo`, which turns lists of links
 * into questions, so a test shows only the links that matter to it. The tests of the editor also
 * check that changes build on each other and that a failed save can be repeated.
 */
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';
import { ScalingMode } from '../../../model/options/scaling-mode';
import type { SurveyRequest } from '../../../model/mappers/records/survey.record';
import type { Survey, SurveyAnswer, SurveyQuestion } from '../../../model/surveys/survey';
import { UploadService } from '../../media/files/upload.service';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { ModelMapperService } from '../mappers/model-mapper.service';
import { createNewQuestionAt, createSimpleContent, findAndUpdate, removeQuestion } from './survey-drafts';
import { type SurveyAnswerFilter, filterSurveyAnswers, getStartQuestionIndex } from './survey-answer-filter';
import { collectFreeTextAnswers, getAnswerOptionLabels, getReachableQuestions, setNextQuestion } from './survey-label-helpers';
import { SurveyService } from './survey.service';

/** Questions with the ids 1, 2 …; each lists where its options lead. */
function questionsLeadingTo(...ways: (number | undefined)[][]): SurveyQuestion[] {
  // Option ids are ten times the place of the question plus their own place: the second option of
  // the first question is 1, that of the second question 11. The option at place 1 takes free
  // text.
  return ways.map((options, index) => ({
    ...createNewQuestionAt(0, 0),
    id: index + 1,
    answerOptions: options.map((nextQuestion, place) => ({ id: 10 * index + place, content: {}, isFreeText: place === 1, nextQuestion })),
  }));
}

// In the first row the links go to the ids 3 and 1, so nothing leads to id 2, which is at place 1.
// On a circle every question has one before it, and the first is taken.
it.each([
  { case: 'the question that nothing leads to', ways: [[3], [1], [undefined]], start: 1 },
  { case: 'the first of a circle', ways: [[2], [1]], start: 0 },
  { case: 'none', ways: [], start: 0 },
])('start with $case', ({ ways, start }) => {
  expect(getStartQuestionIndex(questionsLeadingTo(...ways))).toBe(start);
});

it('count what can still come, also on circles and after lost questions', () => {
  const questions = questionsLeadingTo([2, 3], [4], [4, 99], [1]);
  // From the first question the links reach 2, 3 and 4. The link to 99 finds nothing, and the one
  // from 4 back to 1 isn't counted twice.
  expect(getReachableQuestions([0], 0, questions)).toHaveLength(4);
  // Counting starts at place 1 of the order, so the first question is left out. Place 7 has no
  // question and is skipped.
  expect(getReachableQuestions([0, 1, 7], 1, questionsLeadingTo([2], [undefined]))).toHaveLength(1);
});

describe('the evaluation', () => {
  const answer: SurveyAnswer = {
    id: 1,
    role: 'Betrachter',
    name: 'Flur',
    panelId: 1,
    answeredAt: new Date(2026, 2, 5, 12),
    answers: [{ questionIndex: 0, answerIndices: [1], texts: [{ text: 'Laut', index: 1 }] }],
  };
  const filter: SurveyAnswerFilter = { filterType: 'answer', questionIndex: -1, answerIndex: -1 };
  // Eight hours after the answer but on the same day: the rows that use it as both ends show that
  // days are compared, not times.
  const day = new Date(2026, 2, 5, 20);

  // Each row changes only some fields of `filter`. A period without its end finds nothing, an
  // empty list of links excludes nobody, and an answer that was never edited is found by the day
  // on which it was given.
  it.each<[string, Partial<SurveyAnswerFilter>, boolean]>([
    ['its option', { questionIndex: 0, answerIndex: 1 }, true],
    ['another option', { questionIndex: 0, answerIndex: 0 }, false],
    ['its day', { filterType: 'creationdate', from: day, to: day }, true],
    ['half a time', { filterType: 'creationdate', from: day }, false],
    ['its day, never edited', { filterType: 'editingdate', from: day, to: day }, true],
    ['no link in particular', { filterType: 'link', roleOrLink: [] }, true],
    ['another role', { filterType: 'role', roleOrLink: ['Teilnehmer'] }, false],
  ])('finds an answer by %s: %#', (_, wanted, isFound) => {
    expect(filterSurveyAnswers([answer], [{ ...filter, ...wanted }])).toHaveLength(isFound ? 1 : 0);
  });

  it('shows some of many texts and counts the others', () => {
    const [question] = questionsLeadingTo([undefined, undefined]);
    // The same answer is repeated, and its text belongs to the option at place 1, so the first
    // list stays empty. With a maximum of 2, three texts are still shown whole; from four on two
    // are shown and the others counted.
    const many = (count: number) => collectFreeTextAnswers(0, question, Array<SurveyAnswer>(count).fill(answer), 2);
    expect(many(3)).toEqual([[], ['Laut', 'Laut', 'Laut']]);
    expect(many(4)).toEqual([[], ['Laut', 'Laut', 'und 2 weitere Antworten']]);
  });

  it('names answers without what stands in brackets, as long as they can be told apart', () => {
    const named = (...texts: string[]) => texts.map((text, id) => ({ id, isFreeText: false, content: createSimpleContent(text) }));
    const [question] = questionsLeadingTo([]);
    const names = (...texts: string[]) => getAnswerOptionLabels({ ...question, answerOptions: named(...texts) });
    // An option without text is named by its place, counted from 1.
    expect(names('Ja (immer)', 'Nein', '')).toEqual(['Ja', 'Nein', 'Antwort 3']);
    // Two labels would both become "Ja" and the third would be empty, so all three keep their
    // brackets.
    expect(names('Ja (immer)', 'Ja (manchmal)', '(nie)')).toEqual(['Ja (immer)', 'Ja (manchmal)', '(nie)']);
  });
});

describe('the editor', () => {
  it('links one option or all, and cuts the links to a removed question', () => {
    const questions = questionsLeadingTo([2, 3], [undefined], [undefined]);
    const next = (question: SurveyQuestion) => question.answerOptions.map(({ nextQuestion }) => nextQuestion);
    // "a1" is the id of the second option. The call returns a copy, so the next lines start from
    // the links 2 and 3 again.
    expect(next(setNextQuestion(questions[0], 'a1', 2))).toEqual([2, 2]);
    expect(next(setNextQuestion(questions[0], 'q1', undefined))).toEqual([undefined, undefined]);
    const survey = { questions } as Parameters<typeof removeQuestion>[0];
    expect(removeQuestion(survey, 2).questions.map(next)).toEqual([[undefined, 3], [undefined]]);
  });

  it('names stored files in the contents that they were chosen for', () => {
    const question = createNewQuestionAt(0, 0);
    const [option] = question.answerOptions;
    const picture = { filePath: 'blob:1', style: { scaleType: ScalingMode.ScaleToFit, size: 0 } };
    // Question and option share one picture object, so a change made in place would show up in
    // both.
    const survey = {
      questions: [
        { ...question, content: { pictureContent: picture }, answerOptions: [{ ...option, content: { pictureContent: picture } }] },
      ],
    } as unknown as Survey;
    const chosenFor = (targetIdentifier: string) => ({ targetIdentifier, type: 'picture' as const, file: new File([], '1.png') });
    // Each step works on the result of the one before. The id of the file carries the first letter
    // of its target, which tells where it ended up.
    const stored = [`q${question.id}`, `a${option.id}`, `t${question.id}`].reduce(
      (changed, target) => findAndUpdate(changed, chosenFor(target), `file-${target[0]}`),
      survey,
    ).questions[0];
    expect(stored.content).toMatchObject({ pictureContent: { filePath: 'file-q' }, thumbnailUrl: 'file-t' });
    expect(stored.answerOptions[0].content).toMatchObject({ pictureContent: { filePath: 'file-a' } });
  });

  // The second upload of the first save fails. The same `File` objects are used again, as the
  // service knows stored files by them.
  it('sends only what is missing when somebody saves once more, and nothing for questions that have gone', () => {
    const question = createNewQuestionAt(0, 0);
    const survey = { questions: [question], answers: [] } as unknown as Survey;
    const fileFor = (targetIdentifier: string) => ({ targetIdentifier, type: 'picture' as const, file: new File([], targetIdentifier) });
    const files = [fileFor(`t${question.id}`), fileFor(`a${question.answerOptions[0].id}`), fileFor('q99')];
    const sent: string[] = [];
    const requests: SurveyRequest[] = [];
    const tryPostFile = (_kind: string, { name }: File) => {
      sent.push(name);
      // Counts across both saves: the second upload fails, the third succeeds.
      return sent.length === 2 ? throwError(() => new Error('offline')) : of(`stored-${name[0]}`);
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: UploadService, useValue: { tryPostFile } },
        { provide: ModelMapperService, useValue: {} },
        { provide: CoreHttpService, useValue: { postData: (_path: string, request: SurveyRequest) => of(requests.push(request)) } },
      ],
    });
    // Both saves get the same service, which remembers the stored files, but a new data object
    // with the unchanged survey. The error is caught here because the first save is meant to fail.
    const save = () =>
      TestBed.inject(SurveyService)
        .createSurvey({ survey, files })
        .subscribe({ error: () => undefined });
    save();
    expect(requests).toHaveLength(0);
    save();
    // The thumbnail went out once and the file of the option twice. The one for question 99 was
    // never sent, as the survey has no such question.
    expect(sent.map((name) => name[0])).toEqual(['t', 'a', 'a']);
    // This id comes from the memory of the first save, not from a new upload.
    expect(requests[0].questions[0].content.thumbnailUrl).toBe('stored-t');
  });
});
