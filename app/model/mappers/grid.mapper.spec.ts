/*
 * Checks how boards and single panels are read from records of the service. Small builders supply
 * complete records, and each test changes the part it is about, then compares the model with the
 * record. The first group reads panels as part of a board, the second reads a panel by itself,
 * where the parent comes from the record and the link data from the meta. The last test takes its
 * page from the backend's own storing code, so both sides must agree on the shape of a page.
 */
import { storePages } from '../../../backend/boards/contents';
import type { Store } from '../../../backend/store/store';
import { contentSamples } from '../../../backend/testing/content-samples';
import { PanelColor } from '../board/panel-color';
import { fromGridDto } from './grid.mapper';
import { fromPanelMetaDto } from './meta.mapper';
import { fromPanelDto, fromPanelSettingsDto } from './panel.mapper';
import type { GridRecord } from './records/grid.record';
import type { GridPanelRecord, PanelRecord, PanelSettingsRecord } from './records/panel.record';

/**
 * The marking time of 0 is deliberate input for the settings test below: 0 has to survive reading
 * as a number, while null becomes `undefined`.
 */
const settings: PanelSettingsRecord = {
  isAutomaticName: false,
  inheritPageContent: true,
  isAutomaticTransitionAudio: true,
  logActivity: true,
  randomPageOrder: true,
  showSingleRandomPage: true,
  showEachResultImmediately: true,
  boxedContentStyle: null,
  backgroundAudio: 12,
  enableFontSizeSlider: true,
  enableVolumeSlider: true,
  enableBackgroundAudioLoop: false,
  enableTaskPictureZoom: true,
  pageInterval: 20,
  disableRootGridRedirectTimeOut: true,
  backgroundColor: { normal: '#111111ff', hover: '#222222ff', down: '#333333ff' },
  boxedContentAutoplay: true,
  newPanelMarkingTime: 0,
};

/**
 * The counts add up: 1 click on the panel itself plus 3 and 5 through links make 9. The links are
 * a map by name here, and the model holds them as a list of names and clicks.
 */
const panel: GridPanelRecord = {
  id: 7,
  row: 1,
  column: 2,
  panelContentDescriptors: [],
  hasPageContent: true,
  navigationGridId: null,
  calendarViewId: 3,
  linkedPanelId: 8,
  linkedPanelNavigationGridId: 9,
  hasLinkedPanelPageContent: true,
  name: 'Haus',
  settings,
  clickStatistics: { clickCountSelf: 1, clickCountTotal: 9, clickCountViaLinkOverview: { A: 3, B: 5 } },
  panelAction: 'NAVIGATE_BACK',
};

/**
 * The changes are spread last, so a field given by a test replaces the default as a whole.
 */
function aGrid(changes: Partial<GridRecord>): GridRecord {
  return {
    id: 5,
    rows: 3,
    columns: 4,
    editingRows: 1,
    editingColumns: 2,
    panels: [],
    gridAccessibilitySettings: { readingDirection: 'ColumnByColumn', readRowInformation: true, readColumnInformation: true },
    learningPathAllocations: [],
    gridViewEntries: [],
    ...changes,
  };
}

/**
 * Each kind of file has a different prefix, in the order picture, video, PDF, HTML, so a mix-up of
 * the arguments would show in an address.
 */
const read = (record: GridRecord) => fromGridDto(record, 'p/', 'v/', 'd/', 'h/', undefined);

describe('board', () => {
  it('arrives with its panels, its settings and its views', () => {
    const view = {
      id: 1,
      sourceGridId: 2,
      sourceRowStart: 3,
      sourceRowEnd: 4,
      sourceColumnStart: 5,
      sourceColumnEnd: 6,
      targetRow: 7,
      targetColumn: 8,
      displayTime: 'UNTIL:2030-01-01',
    };
    const record = aGrid({ panels: [panel], gridViewEntries: [view] });
    const grid = read(record);
    // `toMatchObject` ignores fields that aren't listed, so `[{}]` only demands exactly one panel;
    // its content is compared below. A view gains `fetched: false`, which its record doesn't have.
    expect(grid).toMatchObject({ ...record, panels: [{}], gridViewEntries: [{ ...view, fetched: false }] });
    // The parent 5 is the id of the board, since the panel record inside a board names no parent.
    // Null for the navigation grid or the boxed content style arrives as `undefined`.
    expect(grid.panels[0]).toMatchObject({
      ...panel,
      parentGridId: 5,
      navigationGridId: undefined,
      settings: { ...settings, boxedContentStyle: undefined },
      clickStatistics: {
        clickCountSelf: 1,
        clickCountTotal: 9,
        clickCountViaLink: [
          { name: 'A', clicks: 3 },
          { name: 'B', clicks: 5 },
        ],
      },
      attachments: [],
      meta: undefined,
    });
  });

  it('tells links from buttons that lead back or home', () => {
    // Only the panel's action differs between the two, and `LINK_PANEL` has to come out as no
    // action at all.
    const grid = read(aGrid({ panels: [panel, { ...panel, panelAction: 'LINK_PANEL' }] }));
    expect(grid.panels.map(({ panelAction }) => panelAction)).toEqual(['NAVIGATE_BACK', undefined]);
  });

  it('keeps the cell of a panel whose content makes no sense', () => {
    // Keeps the warnings about broken content out of the test output; the restore at the end gives
    // later tests the real console back.
    vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    const nonsense = [null, 5, 'text', {}, [null], [5]];
    const fields: (keyof GridPanelRecord)[] = ['panelContentDescriptors', 'settings', 'clickStatistics', 'name', 'panelAction'];
    // Five fields times six senseless values make 30 panels, each broken in exactly one place. The
    // cast is needed because the values contradict the record type.
    const panels = fields.flatMap((field) => nonsense.map((value) => ({ ...panel, [field]: value }) as GridPanelRecord));
    // The extra null is no panel at all and has no cell to keep, so 30 panels are expected and not
    // 31.
    const grid = read(aGrid({ panels: [...panels, null as never] }));
    expect(grid.panels).toHaveLength(panels.length);
    expect(grid.panels.every(({ id, row, column }) => id === 7 && row === 1 && column === 2)).toBe(true);
    vi.restoreAllMocks();
  });
});

describe('panel read by itself', () => {
  // Parent 6 differs from the board id 5 used above, which shows that a panel read by itself takes
  // its parent from its own record.
  const record: PanelRecord = {
    ...panel,
    parentGridId: 6,
    attachments: [{ id: 1, documentGuid: 'abc', isPubliclyDownloadable: true }],
  };

  it('knows the panel it links to from its meta alone', () => {
    const person = { firstName: 'Anna', lastName: 'Berg' };
    const meta = fromPanelMetaDto({
      createInformation: { creatorId: '1', creator: person, createdAt: '2024-03-05T09:07:00' },
      lastEditInformation: { editorId: '2', editor: person, editedAt: '2024-03-06T09:07:00' },
      linkedPanelNavigationGridId: 4,
      hasLinkedPanelPageContent: true,
    });
    // The record says navigation grid 9 and the meta says 4. The expected 4 proves that the meta
    // wins.
    const linked = fromPanelDto(record, 'p/', 'v/', 'd/', 'h/', meta);
    expect(linked).toMatchObject({ parentGridId: 6, linkedPanelNavigationGridId: 4, hasLinkedPanelPageContent: true, meta });
    expect(linked.attachments).toEqual([{ ...record.attachments[0], fileInformation: undefined }]);
    // Click statistics are in the record but are not taken over when a panel is read by itself.
    expect(linked.clickStatistics).toBeUndefined();
    // The text has no time zone, and `new Date` takes such a date and time as local, so the check
    // holds wherever the test runs.
    expect(linked.meta?.lastEditInformation.editedAt).toEqual(new Date('2024-03-06T09:07:00'));

    // Without meta the record's own 9 and `true` are not used as a substitute: the grid is unknown
    // and the flag is false.
    const unknown = fromPanelDto(record, 'p/', 'v/', 'd/', 'h/', undefined);
    expect(unknown).toMatchObject({ linkedPanelNavigationGridId: undefined, hasLinkedPanelPageContent: false });
  });

  it('has settings that can be sent back as they are', () => {
    const state = { borderColor: 'red', borderSize: 1, borderStyle: 'solid', hasShadow: true };
    const frameState = { ...state, backgroundColor: '#123456', backgroundOpacity: 1, showAudioIcon: true, audioIconPosition: 'center' };
    const framed = { ...settings, boxedContentStyle: { normal: frameState, active: frameState, borderRadius: 3 } };
    // The unknown field must not reach the model, or it would be sent back with the settings.
    const model = fromPanelSettingsDto({ ...framed, unknown: 1 } as PanelSettingsRecord);
    // Going through JSON turns class instances into plain objects and drops `undefined`, which
    // leaves what a request would contain. The colour is checked separately below because its
    // class is lost on the way.
    expect(JSON.parse(JSON.stringify(model))).toEqual(framed);
    expect(model.backgroundColor).toBeInstanceOf(PanelColor);
    expect(fromPanelSettingsDto({ ...settings, newPanelMarkingTime: null }).newPanelMarkingTime).toBeUndefined();
  });

  it('shows its tile with the files of the service', () => {
    const content = { ...contentSamples.PictureContent, textContents: [], audioContents: [] };
    const layoutContent = {
      columnTemplate: '1fr',
      rowTemplate: '1fr',
      cells: [{ columnStart: 1, columnEnd: 2, rowStart: 1, rowEnd: 2, content }],
    };
    // Just enough of a store for `storePages`: every new record gets id 1, and storing returns
    // what was put in.
    const records = { nextId: () => 1, put: (stored: unknown) => stored };
    const pages = storePages(
      { records: () => records } as unknown as Store,
      [{ order: 1, layoutContent, hasSignificantChanges: false }] as never,
    );
    // The stored pages go straight into the panel record. The picture sample's address must then
    // come out with the picture prefix, as `p/sample-picture`.
    const tile = fromPanelDto({ ...record, panelContentDescriptors: pages }, 'p/', 'v/', 'd/', 'h/', undefined);
    const cell = tile.panelContentDescriptors[0].layoutContent.cells[0];
    expect(cell.content.pictureContents[0]?.filePath).toBe('p/sample-picture');
  });
});
