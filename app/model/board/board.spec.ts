/*
 * Checks the board's value classes and some page contents without Angular or a server: small
 * objects are built by hand, copied or formatted, and compared with what is expected. Most cases
 * are about copies, which must carry over what wasn't changed and leave the original as it was.
 * The others pin down defaults, display texts and the parsing of track sizes.
 */
import { CompositionContent } from '../contents/composition-content';
import { createTextQuestionContent } from '../contents/question-content';
import { SurveyReference } from '../contents/survey-reference';
import { WebContent } from '../contents/web-content';
import { SpotTheErrorsArea } from '../tasks/spot-the-errors-task-content';
import { ColorConfig } from './color-config';
import { CreateInformation } from './create-information';
import { EditInformation } from './edit-information';
import { GridTrackSize } from './grid-track-size';
import { LayoutCell } from './layout-cell';
import { Meta } from './meta';
import { MetaInfoDisplay } from './meta-info-display';
import { Panel } from './panel';
import { PanelColor } from './panel-color';
import type { PanelContentDescriptor } from './panel-content-descriptor';
import { emptyPanelMeta } from './panel-meta';
import type { PanelSettings } from './panel-settings';
import { PersonName } from './person-name';

describe('Panel', () => {
  it('knows from its new pages whether it has any, and forgets where it was shown', () => {
    const settings = {} as PanelSettings;
    const panel = new Panel({
      id: 7,
      row: 1,
      column: 2,
      parentGridId: 3,
      panelContentDescriptors: [],
      pageContentDescriptors: [],
      hasPageContent: true,
      navigationGridId: 4,
      calendarViewId: 5,
      linkedPanelId: 6,
      linkedPanelNavigationGridId: 8,
      hasLinkedPanelPageContent: true,
      name: 'Haus',
      settings,
      attachments: [],
      clickStatistics: undefined,
      meta: undefined,
      panelAction: 'NAVIGATE_BACK',
    });
    // Both fields are filled so that the copy below can show that it drops them.
    panel.selected = true;
    panel.displayTimeStringAsView = 'UNTIL:2030-01-01';
    const page = {} as PanelContentDescriptor;
    // The panel was built with `hasPageContent: true`, so false can only come from the empty list.
    expect(panel.withPageContentDescriptors([]).hasPageContent).toBe(false);
    expect(panel.withPageContentDescriptors([page])).toEqual({
      ...panel,
      pageContentDescriptors: [page],
      selected: false,
      displayTimeStringAsView: undefined,
    });
  });
});

describe('CompositionContent', () => {
  it('changes its survey alone and keeps in mind that something is missing', () => {
    const game = { url: 'u', name: 'n' } as never;
    const content = new CompositionContent(3).with({ gameContents: [game], surveyContent: new SurveyReference(1, 'A') });
    // Set after construction, so the copy has to take it over from the instance; spreading
    // `content` below expects it to be true still.
    content.isIncomplete = true;
    const cell = new LayoutCell(9, content, 1, 3, 2, 4).withSurveyContents(undefined);
    expect([cell.id, cell.columnStart, cell.columnEnd, cell.rowStart, cell.rowEnd]).toEqual([9, 1, 3, 2, 4]);
    // `toEqual` doesn't compare classes, so the type of the copy needs a check of its own.
    expect(cell.content).toBeInstanceOf(CompositionContent);
    expect(cell.content).toEqual({ ...content, surveyContent: undefined });
    expect(content.surveyContent?.name).toBe('A');
  });

  it('has every list from the start', () => {
    // Counts the arrays among the instance's own fields; a list added to the class, or one left
    // undefined, changes the number.
    const lists = Object.values(new CompositionContent(1)).filter(Array.isArray);
    expect(lists).toHaveLength(10);
    expect(new SpotTheErrorsArea(1, { x: 0, y: 0, width: 1, height: 1 }, null, null, false, 0).type).toBe('BoxedAudioContent');
    expect(new WebContent('https://example.org')).toMatchObject({ restrictionType: 'CurrentSite', whitelist: [] });
    expect(createTextQuestionContent('Wie?').textContent?.style.fontFamily).toBe('Arial, sans-serif');
  });
});

describe('MetaInfoDisplay', () => {
  // Creation and last edit get the same person and date, so one name and one date per row cover
  // all four texts.
  const metaOf = (first: string, last: string, date: string) => {
    const person = new PersonName(first, last);
    return new Meta(new CreateInformation('1', person, date), new EditInformation('1', person, date));
  };

  // Date texts with a time but no zone are read as local time and printed as local time, so the
  // rows hold in every time zone.
  it.each([
    ['a person', metaOf('Anna', 'Berg', '2024-03-05T09:07:00'), 'Anna Berg', '05.03.2024 09:07 Uhr'],
    ['a person with one name', metaOf('', 'Berg', '2024-12-31T23:59:00'), 'Berg', '31.12.2024 23:59 Uhr'],
    ['the system itself', metaOf('-', '-', '2024-03-05T00:00:00'), 'system', '05.03.2024 00:00 Uhr'],
    ['nobody known', emptyPanelMeta(), 'Unbekannt', 'Unbekannt'],
    ['a missing meta', undefined, 'Unbekannt', 'Unbekannt'],
  ])('names %s', (_, meta, name, date) => {
    expect(new MetaInfoDisplay(meta)).toEqual({
      creatorName: name,
      editorName: name,
      createdAt: date,
      lastEditetAt: date,
    });
  });
});

it('copies colour templates as new ones with colours of their own', () => {
  const template = new ColorConfig([new PanelColor('#1', '#2', '#3')], true, 'Warm', 5, false);
  const copy = template.copy();
  // Written into the copy to prove that the colours were cloned, not shared: the template must
  // still say "#1".
  copy.colors[0].normal = '#9';
  expect(copy).toMatchObject({ name: 'Warm', templateId: -1, secondaryEnabled: true, columnColored: false });
  expect(template.colors[0].normal).toBe('#1');
  expect(template.copy('Kalt').name).toBe('Kalt');
});

it('reads and writes the tracks of a layout', () => {
  // A bare "fr" is valid: the text before the unit is empty, and `Number('')` is 0.
  expect(['2fr', '12.5%', '100px', 'fr'].map((track) => ({ ...new GridTrackSize(track) }))).toEqual([
    { value: 2, unit: 'fr' },
    { value: 12.5, unit: '%' },
    { value: 100, unit: 'px' },
    { value: 0, unit: 'fr' },
  ]);
  // The size is kept as a number, so "2.50" comes back as "2.5".
  const track = new GridTrackSize('2.50fr');
  expect([track.toString(), `${track.copyWithValue(3)}`, `${track.copyWithUnit('px')}`]).toEqual(['2.5fr', '3fr', '2.5px']);
  // "10em" and "auto" end with no known unit; "xpx" has one, but "x" is not a number.
  for (const text of ['10em', 'auto', 'xpx']) expect(() => new GridTrackSize(text)).toThrow('Invalid template string');
  // The copy is built from the text "2.5em", so the constructor's check rejects the unit.
  expect(() => track.copyWithUnit('em')).toThrow('Invalid template string');
});
