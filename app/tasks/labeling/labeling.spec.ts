/*
 * Checks the rules of labelling on plain data, without rendering a component. The first group
 * reads entries from a record and changes them by typing, by suggestion and by closeness. The
 * second calculates sizes and arrows for a picture of 400 by 200.
 */
import { LabelArrow, LabelArrowStyle, LabelingLabel, LabelingTaskContent } from '../../model/tasks/labeling-task-content';
import type { LabelingSuggestion } from '../../model/tasks/labeling-task-content';
import { drawArrow } from './label-arrows';
import { applyText, assignSuggestion, readEntries } from './label-entries';
import { LabelingPictureGeometry } from './labeling-picture-geometry';
import { nearestPoint } from './nearest-point';

/**
 * Serves for label areas in percent of the picture as well as for bare points, whose size is then
 * 0.
 */
const location = (x: number, y: number, width: number, height: number) => ({ x, y, width, height });
const suggestion = (text: string) => ({ textContent: { text } }) as LabelingSuggestion;

describe('labels', () => {
  const labels = [1, 2, 3].map((id) => new LabelingLabel(id, [], location(0, 0, 10, 10), []));
  // Two equal texts, so that the indices 0 and 1 can be told apart only by who holds them.
  const suggestions = ['Rad', 'Rad', 'Lenker'].map(suggestion);
  const content = new LabelingTaskContent(1, labels, suggestions);
  // `Object.entries` turns the numeric keys into strings, the form in which the record keeps label
  // ids. Without a solution the task counts as not yet judged.
  const read = (texts: Record<number, string>, solution?: Record<number, string[]>) =>
    readEntries(content, {
      contentId: 1,
      guessedLabelTexts: new Map(Object.entries(texts)),
      correctLabelTexts: solution && new Map(Object.entries(solution)),
    });

  it('hold one suggestion each, also of several equal ones', () => {
    const held = (texts: Record<number, string>) => read(texts).map(({ suggestionIndex }) => suggestionIndex);
    // The first label takes index 0, so the third gets the equal suggestion at 1. A text in other
    // letter case holds none.
    expect(held({ 1: 'Rad', 3: 'Rad' })).toEqual([0, undefined, 1]);
    expect(held({ 1: 'rad' })).toEqual([undefined, undefined, undefined]);
  });

  it('give a suggestion back when something else is written', () => {
    const entries = read({ 1: 'Rad' });
    // Each call starts from the same `entries`, so the expectations don't build on each other.
    const type = (text: string) => applyText(entries[0], text, suggestions, entries);
    expect(type('Lenker')).toMatchObject({ guessedText: 'Lenker', suggestionIndex: 2 });
    expect(type('lenker')).toMatchObject({ guessedText: 'lenker', suggestionIndex: undefined });
    expect(type('')).toMatchObject({ guessedText: '', suggestionIndex: undefined });
    // Its own suggestion counts as free for the entry: it keeps 0 and doesn't move on to the equal
    // one at 1.
    expect(type('Rad').suggestionIndex).toBe(0);
    expect(assignSuggestion(entries[0], 2, suggestions)).toMatchObject({ guessedText: 'Lenker', suggestionIndex: 2 });
  });

  it('are right in any letter case, and show what would have been right', () => {
    // Of several solutions the one that matches is shown, in its own spelling: 'Der Rhein', though
    // 'Rhein' comes first.
    const entries = read({ 1: 'der rhein', 2: 'Elbe', 3: 'x' }, { 1: ['Rhein', 'Der Rhein'], 2: ['Main'], 3: [''] });
    expect(entries.map(({ guessedText, correctText, correct }) => [guessedText, correctText, correct])).toEqual([
      ['Der Rhein', 'Der Rhein', true],
      ['Elbe', 'Main', false],
      ['x', '', false],
    ]);
  });

  it('take what is dropped close by', () => {
    const fields = [location(0, 0, 0, 0), location(100, 0, 0, 0)];
    // 50 is equally far from both, so the first wins. 199 is 99 away from the second, 200 is
    // exactly 100 away and thus outside.
    expect([50, 60, 199, 200].map((x) => nearestPoint(fields, { x, y: 0 }, 100))).toEqual([0, 1, 1, undefined]);
    expect(nearestPoint([], { x: 0, y: 0 }, 100)).toBeUndefined();
  });
});

describe('the picture of a labelling task', () => {
  const geometry = new LabelingPictureGeometry();
  const picture = { width: 400, height: 200 };

  it('leaves room for labels that stick out', () => {
    const fit = (...locations: ReturnType<typeof location>[]) =>
      geometry.calcFittingPictureSize({ width: 400, height: 400 }, { width: 800, height: 400 }, locations);
    expect(fit(location(10, 10, 20, 20))).toEqual(picture);
    // The label ends at 90 + 30 = 120 percent and sticks out by 20 percent of 400, which is 80.
    // Room is made on both sides: 400 + 2 · 80 = 560.
    expect(geometry.getSizeOfPictureWithLabels(picture, [location(90, 0, 30, 10)])).toEqual({ width: 560, height: 200 });
    expect(fit(location(90, 0, 30, 10)).width).toBeCloseTo((400 * 400) / 560);
    // What begins before the picture counts on that side only.
    const distances = geometry.getLongestDistancesOutOfPicture([location(-10, -5, 500, 10)], picture);
    expect(distances).toEqual({ xDistance: 10, yDistance: 5 });
  });

  it('has arrows from the middle of a label to their tips', () => {
    const arrow = new LabelArrow(location(50, 90, 0, 0), new LabelArrowStyle('#000', 20, '#fff', 2));
    // The label's middle is at 50 and 10 percent, or 200 and 20 pixels, and the tip at 200 and
    // 180. Of the 160 between them the line takes 140, which leaves 20 for the head. The head is
    // 24 wide and centred on 200, so it begins at 188.
    const { line, head } = drawArrow(new LabelingLabel(1, [], location(40, 0, 20, 20), [arrow]), arrow, picture);
    expect(line).toMatchObject({ left: '50%', top: '10%', width: '140px', border: '1px solid #fff' });
    expect(line['transform']).toContain('rotate(90deg)');
    expect(head).toMatchObject({ left: '188px', top: '180px', width: '24px', transform: 'rotate(180deg)' });
  });
});
