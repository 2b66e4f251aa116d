/*
 * Checks the pure functions behind the survey graph: changing links, turning a survey into boxes
 * and lines, finding what is wrong with it, judging whether given answers still fit, and wrapping
 * texts. Most tests build a small survey from a list of links, apply one change and read the links
 * back in the same form, so that expected and actual values can be compared at a glance.
 */
import { createNewQuestionAt } from '../../core/resources/surveys/survey-drafts';
import type { Survey, SurveyQuestion } from '../../model/surveys/survey';
import { keepsAnswers, placeForQuestion, withEdge, withMovedEdge, withQuestion, withoutBranches, withoutEdge } from './survey-changes';
import { isBranchingSurvey, toGraph } from './survey-graph';
import { findProblem } from './survey-problem';
import { wrapText } from './wrap-text';

/** Questions with the ids 1, 2 …; each lists where its options lead. The options of question 1 have the ids 10, 11 … */
function surveyLeadingTo(...ways: (number | undefined)[][]): Survey {
  // Question 2 gets the id 2, the position x = 200 and options from id 20 on. Tests rely on these
  // numbers when they name ends of lines such as `q2` or `a11`.
  const questions = ways.map((options, index): SurveyQuestion => {
    const id = index + 1;
    const answerOptions = options.map((nextQuestion, place) => ({ id: 10 * id + place, content: {}, isFreeText: false, nextQuestion }));
    return { ...createNewQuestionAt(100 * id, 100), id, answerOptions, content: {} };
  });
  // Only questions and answers are filled in, hence the cast. Code that reads another field of the
  // survey gets undefined here.
  return { questions, answers: [] } as unknown as Survey;
}

const ways = ({ questions }: Survey) => questions.map(({ answerOptions }) => answerOptions.map(({ nextQuestion }) => nextQuestion));
const none = undefined;

it('draws one line for a question or one for each answer', () => {
  // Two options alone don't make a survey branch: both lead to question 2, so a single line from
  // the question stands for them.
  const plain = surveyLeadingTo([2, 2], [none]);
  const branching = surveyLeadingTo([2, 3], [none], [none]);
  expect([plain, branching].map(isBranchingSurvey)).toEqual([false, true]);
  const edges = (survey: Survey) => toGraph(survey, isBranchingSurvey(survey)).edges.map(({ source, target }) => `${source}>${target}`);
  expect(edges(plain)).toEqual(['q1>q2']);
  expect(edges(branching)).toEqual(['a10>q2', 'a11>q3']);
  expect(toGraph(branching, true).nodes[0].lines.map(({ texts }) => texts)).toEqual([['Frage 1'], [], ['Antwort 1'], ['Antwort 2']]);
});

it('lets a new question follow the first one that leads nowhere, also after one without answers', () => {
  // Question 1 has no option that could lead on and question 2 already leads to 3, so question 3
  // is the first that can be linked. In a branching survey nothing is linked.
  const survey = surveyLeadingTo([], [3, 3], [none, none]);
  const added = { ...createNewQuestionAt(0, 0), id: -1 };
  expect(ways(withQuestion(survey, added, false)).slice(0, 3)).toEqual([[], [3, 3], [-1, -1]]);
  expect(ways(withQuestion(survey, added, true)).slice(0, 3)).toEqual([[], [3, 3], [none, none]]);
  // The rightmost question stands at x = 300, and the new one goes 250 further right at the same
  // height.
  expect(placeForQuestion(survey)).toEqual({ x: 550, y: 100 });
  expect(placeForQuestion(surveyLeadingTo())).toEqual({ x: 100, y: 100 });
});

it('draws, moves and removes lines of one answer or of all', () => {
  const survey = surveyLeadingTo([none, none], [none], [none]);
  const one = withEdge(survey, { source: 'a11', target: 'q2' });
  expect(ways(one)[0]).toEqual([none, 2]);
  // The old line is removed before the new one is drawn; option 10 is untouched throughout.
  const moved = withMovedEdge(one, { from: { source: 'a11', target: 'q2' }, to: { source: 'a11', target: 'q3' } });
  expect(ways(moved)[0]).toEqual([none, 3]);
  expect(ways(withoutEdge(moved, { source: 'a11', target: 'q3' }))[0]).toEqual([none, none]);
  // A source that is a question sets all its options, one that is an answer sets only that option.
  expect(ways(withEdge(survey, { source: 'q1', target: 'q3' }))[0]).toEqual([3, 3]);
  // `toBe` matters: the editor's data tell changes by object identity, so a refused line must
  // return the very same survey or it would count as unsaved.
  expect(withEdge(survey, { source: 'q1', target: 'q9' })).toBe(survey);
  expect(withEdge(survey, { source: 'a11', target: 'q1' })).toBe(survey); // hidden behind its own box
  expect(ways(withoutBranches(surveyLeadingTo([2, 3], [none], [none])))[0]).toEqual([2, 2]);
});

// Some cases have more than one fault, which fixes the order of precedence. The circle also leaves
// question 1 unconnected, yet the loop is reported; question 3 apart is also a second start, yet
// the missing connection is reported.
it.each([
  {
    case: 'a circle that nothing leads to',
    survey: surveyLeadingTo([none], [3], [2]),
    message: 'Endlosschleife in Graph',
    at: ['q2', 'q3'],
  },
  { case: 'a question apart', survey: surveyLeadingTo([2], [none], [none]), message: 'Graph nicht vollständig verbunden', at: ['q3'] },
  { case: 'two starts', survey: surveyLeadingTo([3], [3], [none]), message: 'Es darf nur eine Startfrage geben', at: ['q1', 'q2'] },
  { case: 'no questions', survey: surveyLeadingTo(), message: 'Graph nicht vollständig verbunden', at: [] },
  { case: 'a chain', survey: surveyLeadingTo([2], [3], [none]), message: undefined, at: undefined },
])('says what is wrong with $case, and where', ({ survey, message, at }) => {
  const problem = findProblem(toGraph(survey, false));
  expect([problem?.message, problem?.nodes.map(({ id }) => id)]).toEqual([message, at]);
});

it('knows which changes leave given answers their meaning', () => {
  const stored = surveyLeadingTo([2, 2], [none]);
  const { questions } = stored;
  const [first, second] = questions;
  const edited = (...changed: SurveyQuestion[]) => keepsAnswers(stored, { ...stored, questions: changed });
  // New content and a question added at the end move nothing that answers refer to.
  expect(edited({ ...first, content: { thumbnailUrl: 'x' } }, second, createNewQuestionAt(0, 0))).toBe(true);
  expect(edited(second)).toBe(false);
  expect(edited(first)).toBe(false);
  // Without option 10, option 11 moves from place 1 to place 0, and answers stored for place 0
  // would now mean something else.
  expect(edited({ ...first, answerOptions: first.answerOptions.slice(1) }, second)).toBe(false);
});

it('breaks long texts at blanks, and words that are too long', () => {
  expect(wrapText(' kurz ', 10)).toEqual([' kurz ']);
  expect(wrapText('Was hat dir heute gut gefallen?', 10)).toEqual(['Was hat dir', 'heute gut', 'gefallen?']);
  // The long word is cut after ten characters; its rest and the next word would make twelve
  // together, so each gets its own line.
  expect(wrapText('Donaudampfschiff fährt', 10)).toEqual(['Donaudampf', 'schiff', 'fährt']);
});
