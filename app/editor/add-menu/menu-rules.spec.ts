/*
 * Checks which buttons an area offers, given what already stands on its page, and how many fit on
 * a bar of a given width. Both run on the real list of buttons, so new labels, rules, widths or
 * another order change the expected values.
 */
import { type ContentPage, EditorCell, createEditorPage } from '../../model/editor/content-page';
import type { ContentRequests, MainType } from '../../model/editor/content-requests';
import { addContent } from '../../model/editor/add-content';
import { countFitting } from './button-layout';
import { type Place, canAdd } from './button-rules';
import { type AddCommands, createMenuButtons } from './menu-buttons';

/**
 * Empty commands will do, as they are called on pressing a button and not on building the list.
 */
const buttons = createMenuButtons({} as AddCommands, 0);
/** The first letters of the buttons that can be pressed. */
const usable = (place: Partial<Place>) =>
  buttons
    .filter(({ rule }) => canAdd(rule, { cellIndex: 0, isInherited: false, ...place }))
    .map(({ label }) => label.slice(0, 2))
    .join(' ');
const pageWith = (...types: MainType[]): ContentPage => {
  const page = createEditorPage();
  for (const type of types) addContent(page, 0, type, {} as ContentRequests[MainType]);
  return page;
};

it('offers what the area can take', () => {
  // "Au" stands twice, for Audio and for Aufgaben.
  const everything = 'Bi Te Au Vi Pd We Au Sp Um Wi Li';
  expect(usable({ page: undefined })).toBe('');
  expect(usable({ page: createEditorPage() })).toBe(everything);
  expect(usable({ page: pageWith('PictureContent') })).toBe('Te Au In');
  expect(usable({ page: pageWith('TextContent') })).toBe(everything.replace('Te ', ''));
  expect(usable({ page: pageWith('WebContent') })).toBe('Au');
  // Tiles have none of these.
  expect(usable({ page: createEditorPage(), isInherited: true })).toBe('Au Sp Um Li');

  // Seen from the second area, the sound button and those with the rule 'alone' are gone.
  const twoAreas = pageWith('AudioContent');
  twoAreas.layout.columnTemplate = '1fr 1fr';
  twoAreas.layout.cells.push(new EditorCell());
  expect(usable({ page: twoAreas, cellIndex: 1 })).toBe('Bi Te Vi Pd We Wi');
});

// Width of the bar, then the expected count.
it.each([
  [1200, 6],
  [1600, 9],
  [1800, 12],
  [400, 1],
  [0, 0],
])('shows on a bar of %s pixels the first %s buttons', (width, count) => {
  expect(
    countFitting(
      buttons.map((button) => button.width),
      width,
      8,
    ),
  ).toBe(count);
});
