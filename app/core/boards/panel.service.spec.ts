/*
 * Runs PanelService against a fake HTTP backend. Where a call sends a request, the test starts the
 * call, takes the request with expectOne, answers it with flush and only then awaits the result;
 * awaiting first would never end. The cases follow a panel from cached reading through linking and
 * deletion to the comparisons made before the page editor saves.
 */
import type { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of } from 'rxjs';
import { createEditorPage } from '../../model/editor/content-page';
import type { Grid } from '../../model/board/grid';
import type { Panel } from '../../model/board/panel';
import type { PictureWithSubContent } from '../../model/contents/picture-with-sub-content';
import { fakeServices } from '../../testing/core-service';
import { ConfirmDialogResult } from '../dialogs/confirm-dialog-result';
import { Dialogs } from '../dialogs/dialogs';
import { PanelService } from './panel.service';
import { ParentGridCache } from './parent-grid-cache';

/**
 * Fields in data win over the defaults. Lists of panels are made of the same wrapped records.
 */
function answer(id: number, data: object = {}) {
  return {
    data: {
      id,
      row: 0,
      column: 0,
      parentGridId: 1,
      name: `Taste ${id}`,
      panelContentDescriptors: [],
      attachments: [],
      settings: {},
      ...data,
    },
  };
}

describe('PanelService', () => {
  let http: HttpTestingController;
  let panels: PanelService;

  beforeEach(() => {
    http = fakeServices();
    panels = TestBed.inject(PanelService);
  });
  // Fails a test that leaves a request nobody expected, which is how the tests show that a call
  // sent nothing.
  afterEach(() => http.verify());

  // Subscribing comes first, since expectOne looks for a request already sent. It fails when the
  // panel still comes from the cache, so a second load also proves that the cache was emptied.
  async function load(id: number, data?: object): Promise<Panel> {
    const panel = firstValueFrom(panels.getById(id));
    http.expectOne(`http://core/panels/${id}`).flush(answer(id, data));
    return panel;
  }

  it('asks once for a panel that many tiles want, and anew after a change', async () => {
    await load(7);
    expect((await firstValueFrom(panels.getById(7))).name).toBe('Taste 7');
    panels.updateName(7, 'Neu').subscribe();
    const request = http.expectOne('http://core/panels/7/name');
    expect(request.request.body).toEqual({ name: 'Neu' });
    request.flush(null);
    expect((await load(7, { name: 'Neu' })).name).toBe('Neu');
  });

  it('reads many panels with one request, and those that its answer lacks by themselves', async () => {
    panels.readAhead([7, 8, 9]);
    const names = [7, 8, 9].map((id) => firstValueFrom(panels.getById(id)).then(({ name }) => name));
    // The answer is out of order and lacks 8: panels are matched by id, and 8 is asked for singly.
    http.expectOne('http://core/panels?ids=7&ids=8&ids=9').flush([answer(9), answer(7)]);
    http.expectOne('http://core/panels/8').flush(answer(8));
    expect(await Promise.all(names)).toEqual(['Taste 7', 'Taste 8', 'Taste 9']);

    panels.invalidateCacheForPanel(7);
    panels.invalidateCacheForPanel(8);
    // Nobody subscribes to a panel here, so the requests below are started by the cache when
    // readAhead hands it the panels. The failed one counts as an empty list, which sends both ids
    // to their own requests.
    panels.readAhead([7, 8]);
    http.expectOne('http://core/panels?ids=7&ids=8').flush(null, { status: 400, statusText: 'Bad Request' });
    for (const id of [7, 8]) http.expectOne(`http://core/panels/${id}`).flush(answer(id));
  });

  it('has the way to the boards behind a panel looked up anew after a change', () => {
    const parents = TestBed.inject(ParentGridCache);
    // Stored under 5, which isn't the id of the changed panel: the update empties the whole cache
    // of parent grids, not one entry.
    parents.addParentGrid({ id: 1 } as Grid, 5);
    panels.updateParentGrid(7, { parentGridId: 2 }).subscribe();
    http.expectOne('http://core/panels/7/parentgrid').flush(null);
    expect(parents.getParentGrid(5)).toBeUndefined();
  });

  it('puts the pages in their order, however the service lists them', async () => {
    const pages = [3, 1, 2].map((order) => ({ order, layoutContent: { columnTemplate: '1fr', rowTemplate: '1fr', cells: [] } }));
    const orders = (list: Panel['pageContentDescriptors']) => list.map(({ order }) => order);
    const panel = await load(7, { panelContentDescriptors: pages });
    expect(orders(panel.panelContentDescriptors)).toEqual([1, 2, 3]);

    // Pages sent with the panel and pages fetched later are mapped by different methods, so both
    // orders are checked.
    const withPages = firstValueFrom(panels.updateWithPageContent(panel));
    http.expectOne('http://core/panels/7/pagecontents').flush(pages);
    expect(orders((await withPages).pageContentDescriptors)).toEqual([1, 2, 3]);
  });

  it('shows only links that somebody may follow', async () => {
    const attachments = [
      { id: 1, documentGuid: 'a', isPubliclyDownloadable: true },
      { id: 2, documentGuid: 'b', isPubliclyDownloadable: false },
    ];
    const panel = await load(7, { attachments });
    // Set on the panel itself, not read from the answer; updateWithPageContent has to carry it
    // over to the copy it makes.
    panel.displayTimeStringAsView = 'EVERY:MO';
    const updated = firstValueFrom(panels.updateWithPageContent(panel));
    const link = { order: 0, location: { x: 0, y: 0, width: 1, height: 1 }, text: '' };
    const boxedLinkContents = [
      { ...link, attachmentId: 1 },
      { ...link, attachmentId: 2 },
      { ...link, externalLink: 'https://example.org' },
    ];
    // The record says pictureWithContents where the model says pictureWithSubContents.
    const content = { id: 1, pictureWithContents: [{ pictureContent: { file: 'x', style: {} }, boxedLinkContents }] };
    const layoutContent = {
      id: 1,
      columnTemplate: '1fr',
      rowTemplate: '1fr',
      cells: [{ id: 1, columnStart: 1, columnEnd: 2, rowStart: 1, rowEnd: 2, content }],
    };
    http.expectOne('http://core/panels/7/pagecontents').flush([{ order: 1, layoutContent }]);
    const { pageContentDescriptors, hasPageContent, displayTimeStringAsView } = await updated;
    const [picture]: PictureWithSubContent[] = pageContentDescriptors[0].layoutContent.cells[0].content.pictureWithSubContents;
    expect(picture.boxedLinkContents.map(({ attachmentId, externalLink }) => externalLink || attachmentId)).toEqual([
      1,
      'https://example.org',
    ]);
    expect([hasPageContent, displayTimeStringAsView]).toEqual([true, 'EVERY:MO']);
  });

  // In the last row there is no panel to link to, so the question is skipped and the prepared
  // ACCEPT has no effect: the answer is false.
  it.each([
    [ConfirmDialogResult.ACCEPT, 9, { linkedPanelId: 9, overridePanelContent: true, panelAction: 'LINK_PANEL' }, [true]],
    [ConfirmDialogResult.REJECT, 9, { linkedPanelId: 9, overridePanelContent: false, panelAction: 'LINK_PANEL' }, [false]],
    [ConfirmDialogResult.ACCEPT, null, { linkedPanelId: null, overridePanelContent: false, panelAction: 'LINK_PANEL' }, [false]],
  ] as const)('links panels: %s, %s', (answer, linkedPanelId, body, answers) => {
    const given: boolean[] = [];
    vi.spyOn(TestBed.inject(Dialogs), 'ask').mockReturnValue(of(answer));
    panels.link(7, 'LINK_PANEL', linkedPanelId).subscribe((overridesDesign) => given.push(overridesDesign));
    const request = http.expectOne('http://core/panels/7/linkedpanel');
    expect(request.request.body).toEqual(body);
    request.flush(null);
    expect(given).toEqual(answers);
  });

  it('deletes a panel whose creation was cancelled, and no other', () => {
    panels.markPanelAsNewlyCreated(7);
    // 8 was never marked as new, so this sends nothing; nor does 9 below, since saving took its
    // mark away.
    panels.markPanelAsCancelled(8).subscribe();
    panels.markPanelAsCancelled(7).subscribe();
    // A page whose cell holds only an id still counts as empty. A text or picture in it would keep
    // the panel.
    const cells = [{ id: 1, columnStart: 1, columnEnd: 2, rowStart: 1, rowEnd: 2, content: { id: 1 } }];
    const emptyPage = { order: 1, layoutContent: { id: 1, columnTemplate: '1fr', rowTemplate: '1fr', cells } };
    http.expectOne('http://core/panels/7').flush(answer(7, { panelContentDescriptors: [emptyPage] }));
    http.expectOne({ method: 'DELETE', url: 'http://core/panels/7' }).flush(null);
    panels.markPanelAsNewlyCreated(9);
    panels.markPanelAsSaved(9);
    panels.markPanelAsCancelled(9).subscribe();
  });

  it('has deleted a panel also when somebody else was quicker', () => {
    const deleted = vi.fn();
    for (const status of [404, 403]) {
      // 404 means that the panel is gone already and becomes a normal result; 403 is passed on as
      // an error. Without the error handler RxJS would report it later, outside this test.
      panels.deletePanelByID(7).subscribe({ next: () => deleted(status), error: () => undefined });
      http.expectOne({ method: 'DELETE', url: 'http://core/panels/7' }).flush(null, { status, statusText: '' });
    }
    expect(deleted.mock.calls).toEqual([[404]]);
  });

  describe('before the page editor saves', () => {
    const withFile = createEditorPage();
    // The file sits in an answer of the task, so the cell's own newFiles and cloneFiles don't show
    // it.
    withFile.layout.cells[0].newTaskContentFiles = {
      3: { type: 'OrderingTaskContent', files: { answers: [{ answerIndex: 0, audioContentFile: new File([], 'a.mp3') }], categories: [] } },
    };
    // One whole hour has passed: with a mark time of 1, 1 < 1 is false and the old mark is over;
    // with 2 it still shows, so no new one is worth it.
    const anHourAgo = new Date(Date.now() - 3_600_000).toISOString();

    it.each([
      ['a new file', 1, [withFile], [{}], true],
      ['a further page', 1, [createEditorPage(), createEditorPage()], [{}], true],
      ['nothing new', 1, [createEditorPage()], [{}], false],
      ['a mark that still shows', 2, [withFile], [{}], false],
      ['a panel that is never marked', 0, [withFile], [{}], false],
    ])('tells whether a "new" mark is worth it: %s', async (_, newPanelMarkTime, pages, stored, isWorth) => {
      const answered = firstValueFrom(panels.hasSignificantChanges({ id: 7 } as Panel, pages, stored));
      const entry = { id: 7, name: '', isHit: true, lastSignificantChange: anHourAgo, newPanelMarkTime, children: [] };
      // Panel 7 lies below another node, so the tree has to be searched downwards.
      http.expectOne('http://core/panels/names').flush([{ ...entry, id: 1, children: [entry] }]);
      expect(await answered).toBe(isWorth);
    });

    // An undefined interval equals a missing one. A removed last page shows by the length of the
    // lists, and settings count even when the pages are the same.
    it.each([
      ['nothing', [{ order: 1, interval: undefined }], [{ order: 1 }], {}, {}, false],
      ['a page', [{ order: 1, interval: 5 }], [{ order: 1 }], {}, {}, true],
      ['a removed last page', [{ order: 1 }], [{ order: 1 }, { order: 2 }], {}, {}, true],
      ['only a setting', [], [], { logActivity: true }, { logActivity: false }, true],
    ])('notices what was changed: %s', (_, requests, stored, settings, storedSettings, isChanged) => {
      expect(panels.hasAnyChanges(requests, stored, settings, storedSettings)).toBe(isChanged);
    });
  });
});
