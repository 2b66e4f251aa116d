import type { SurveyAnswer, SurveyQuestion } from '../../../model/surveys/survey';
import { createNewQuestionAt, findAndUpdate, removeQuestion, withPicture } from './survey-drafts';
import { type SurveyAnswerFilter, filterSurveyAnswers, getStartQuestionIndex } from './survey-file-helpers';
import { collectFreeTextAnswers, getAnswerOptionLabels, getReachableQuestions, setNextQuestion } from './survey-label-helpers';
import { addOrReplaceFile } from './survey-target-filter';

/** Questions with the ids 1, 2 …; each lists where its options lead. */
function questionsLeadingTo(...ways: (number | undefined)[][]): SurveyQuestion[] {
  return ways.map((options, index) => ({
    ...createNewQuestionAt(0, 0),
    id: index + 1,
    answerOptions: options.map((nextQuestion, place) => ({ id: 10 * index + place, content: {}, isFreeText: place === 1, nextQuestion })),
  }));
}

it.each([
  { case: 'the question that nothing leads to', ways: [[3], [1], [undefined]], start: 1 },
  { case: 'the first of a circle', ways: [[2], [1]], start: 0 },
  { case: 'none', ways: [], start: 0 },
])('start with $case', ({ ways, start }) => {
  expect(getStartQuestionIndex(questionsLeadingTo(...ways))).toBe(start);
});

it('count what can still come, also on circles and after lost questions', () => {
  const questions = questionsLeadingTo([2, 3], [4], [4, 99], [1]);
  expect(getReachableQuestions([0], 0, questions)).toHaveLength(4);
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
  const day = new Date(2026, 2, 5, 20);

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
    const many = (count: number) => collectFreeTextAnswers(0, question, Array<SurveyAnswer>(count).fill(answer), 2);
    expect(many(3)).toEqual([[], ['Laut', 'Laut', 'Laut']]);
    expect(many(4)).toEqual([[], ['Laut', 'Laut', 'und 2 weitere Antworten']]);
    expect(getAnswerOptionLabels(question)).toEqual(['Antwort 1', 'Antwort 2 (🖊)']);
  });
});

describe('the editor', () => {
  it('links one option or all, and cuts the links to a removed question', () => {
    const questions = questionsLeadingTo([2, 3], [undefined], [undefined]);
    const next = (question: SurveyQuestion) => question.answerOptions.map(({ nextQuestion }) => nextQuestion);
    expect(next(setNextQuestion(questions[0], 'a1', 2))).toEqual([2, 2]);
    expect(next(setNextQuestion(questions[0], 'q1', undefined))).toEqual([undefined, undefined]);
    const survey = { questions } as Parameters<typeof removeQuestion>[0];
    expect(removeQuestion(survey, 2).questions.map(next)).toEqual([[undefined, 3], [undefined]]);
  });

  it('keeps the last picture for a question, and names it in the survey when it is stored', () => {
    vi.spyOn(URL, 'createObjectURL').mockReturnValue('blob:1');
    const question = createNewQuestionAt(0, 0);
    const [first, second] = [new File(['1'], '1.png'), new File(['2'], '2.png')];
    const once = withPicture(first, question.content, question, []);
    const twice = withPicture(second, question.content, question, addOrReplaceFile(`qa${question.id}`, 'audio', first, once.files));
    expect(twice.files.map(({ type, file }) => [type, file])).toEqual([
      ['audio', first],
      ['picture', second],
    ]);
    const survey = { questions: [{ ...question, content: twice.content }] } as Parameters<typeof findAndUpdate>[0];
    const stored = findAndUpdate(survey, twice.files[1].targetIdentifier, 'file-7');
    expect(stored.questions[0].content.pictureContent?.filePath).toBe('file-7');
    vi.restoreAllMocks();
  });
});
