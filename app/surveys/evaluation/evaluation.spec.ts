/*
 * Checks how answers are counted, put into words, filtered and named by their links. The first
 * tests share one question with a plain and a free-text option, and answered builds the least of
 * an answer that the functions read. The expected values also fix the edge cases: nobody answered,
 * an option is gone, a tile was deleted.
 */
import { NameTreeNode } from '../../model/board/name-tree-node';
import { createNewQuestionAnswer, createNewQuestionAt } from '../../core/resources/surveys/survey-drafts';
import type { Survey, SurveyAnswer } from '../../model/surveys/survey';
import { clampToLength, createEvaluationFilter, formatQuestionAnswer, resultsOfQuestion, toRows, toggleAnswerFilter } from './evaluation';
import { tellLinksApart } from './link-names';

/**
 * Option 0 is plain, option 1 takes free text.
 */
const question = { ...createNewQuestionAt(0, 0), answerOptions: [createNewQuestionAnswer(1), createNewQuestionAnswer(2, true)] };

/**
 * The text is always tied to index 1, the free-text option. The cast is needed because the other
 * fields of an answer are left out.
 */
function answered(answerIndices: number[], text?: string): SurveyAnswer {
  const texts = text === undefined ? [] : [{ text, index: 1 }];
  return { answers: [{ questionIndex: 0, answerIndices, texts }] } as unknown as SurveyAnswer;
}

it('counts options against those who answered the question', () => {
  // The fourth person skipped the question, so shares are out of 3: each option was chosen twice,
  // and 2 of 3 rounds to 67.
  const answers = [answered([0]), answered([0, 1], 'Blau'), answered([1], 'Rot'), { answers: [] } as unknown as SurveyAnswer];
  const results = resultsOfQuestion(question, 0, answers);
  expect(results.map(({ name, count, share }) => [name, count, share])).toEqual([
    ['Antwort 1', 2, 67],
    ['Andere:', 2, 67],
  ]);
  expect(results[1].texts).toEqual(['Blau', 'Rot']);
  // Without answers the share is 0, not the NaN of a division by zero.
  expect(resultsOfQuestion(question, 0, [])[0].share).toBe(0);
  expect(toRows({ questions: [question] } as Survey, answers)).toEqual([
    ['Neue Frage', '', ''],
    ['Antwort 1', 2, '67%'],
    ['Andere:', 2, '67%'],
    ['„Blau“', '', ''],
    ['„Rot“', '', ''],
  ]);
});

it('tells an answer in one line, also to an option that has gone', () => {
  // "Andere:" brings its own colon, so no second one is added.
  expect(formatQuestionAnswer(answered([0, 1], 'Blau'), question, 0)).toBe('Antwort 1; Andere: Blau');
  // Index 4 lies beyond the two options and is named by its number, counted from one.
  expect(formatQuestionAnswer(answered([4]), question, 0)).toBe('Antwort 5');
  expect(formatQuestionAnswer(answered([0]), question, 3)).toBe('');
});

it('looks for one option of a question, or for several where people may choose them', () => {
  // This filter isn't about an answer and has the answerIndex -1. It must outlast every toggle.
  const others = [createEvaluationFilter('role')];
  // Toggles the options one after another, each on the result of the one before.
  const chosen = (isOneOfSeveral: boolean, ...options: number[]) =>
    options
      .reduce<ReturnType<typeof toggleAnswerFilter>>((filters, option) => toggleAnswerFilter(filters, 0, option, isOneOfSeveral), others)
      .map(({ answerIndex }) => answerIndex);
  expect(chosen(false, 0, 1)).toEqual([-1, 1]);
  expect(chosen(true, 0, 1)).toEqual([-1, 0, 1]);
  expect(chosen(true, 0, 1, 0)).toEqual([-1, 1]);
});

it('shortens a text only where that saves something', () => {
  // Cutting "1234" to three characters and an ellipsis would be just as long, so it stays whole.
  expect([clampToLength('1234', 3), clampToLength('12345', 3)]).toEqual(['1234', '123…']);
});

it('names the tile where copies share a link’s name', () => {
  const node = (id: number, name: string, ...children: NameTreeNode[]) => new NameTreeNode(id, name, false, new Date(0), 0, children, null);
  const roots = [node(1, 'Küche', node(2, 'Umfrage')), node(3, 'Umfrage')];
  // "Essen" came by the tiles 2, 3 and 9, of which 9 isn't in the tree. "Trinken" came by one tile
  // alone and keeps its plain name.
  const answers = [2, 3, 9, 3].map((panelId, index) => ({ name: index < 3 ? 'Essen' : 'Trinken', panelId }) as SurveyAnswer);
  expect(tellLinksApart(answers, roots).map(({ name }) => name)).toEqual([
    'Essen (Küche > Umfrage)',
    'Essen (Umfrage)',
    'Essen (gelöschte Taste 9)',
    'Trinken',
  ]);
});
