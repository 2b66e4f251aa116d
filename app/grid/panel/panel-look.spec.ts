import { ColorConfig } from '../../model/board/color-config';
import { NameTreeNode } from '../../model/board/name-tree-node';
import { PanelColor } from '../../model/board/panel-color';
import { aPage } from '../../testing/a-page';
import { aPanel } from '../../testing/a-panel';
import { newPanelsIn, paletteOfPanel, paletteOfPlace } from './panel-look';

const [red, green, blue] = ['red', 'green', 'blue'].map((name) => new PanelColor(name, name, name));

it.each([
  { case: 'one colour for all', secondaryEnabled: false, columnColored: false, colours: [red, red, red] },
  { case: 'row by row', secondaryEnabled: true, columnColored: false, colours: [red, green, red] },
  { case: 'column by column', secondaryEnabled: true, columnColored: true, colours: [red, red, green] },
])('colours places: $case', ({ secondaryEnabled, columnColored, colours }) => {
  const design = new ColorConfig([red, green], secondaryEnabled, '', 1, columnColored);
  const places = [
    [0, 0],
    [1, 0],
    [2, 1],
  ];
  expect(places.map(([row, column]) => paletteOfPlace(design, row, column))).toEqual(colours);
});

it('prefers the colours of the page that the tile looks like, then its own', () => {
  const page = aPage([], { overridePanelColor_Normal: 'a', overridePanelColor_Hover: 'b', overridePanelColor_Down: 'c' });
  const incomplete = aPage([], { overridePanelColor_Normal: 'a' });
  const { settings } = aPanel({ settings: { inheritPageContent: true, backgroundColor: green } });
  expect(paletteOfPanel(settings, page, blue)).toEqual(new PanelColor('a', 'b', 'c'));
  expect(paletteOfPanel(settings, incomplete, blue)).toBe(green);
  expect(paletteOfPanel({ ...settings, inheritPageContent: false }, page, blue)).toBe(green);
  expect(paletteOfPanel({ ...settings, backgroundColor: undefined }, incomplete, blue)).toBe(blue);
});

it('marks panels that are new, and those that lead to one', () => {
  const hoursAgo = (hours: number) => new Date(Date.now() - hours * 3_600_000);
  const node = (id: number, changed: Date, markTime: number, children: NameTreeNode[] = []) =>
    new NameTreeNode(id, '', false, changed, markTime, children, undefined);
  const tree = node(1, hoursAgo(99), 24, [
    node(2, hoursAgo(23.5), 24),
    node(3, hoursAgo(24.5), 24),
    node(4, hoursAgo(99), 24, [node(5, hoursAgo(99), 24), node(6, hoursAgo(1), 2)]),
    node(7, hoursAgo(0), 0),
  ]);
  expect([...newPanelsIn(tree)].sort()).toEqual([1, 2, 4, 6]);
});
