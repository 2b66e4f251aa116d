/*
 * Checks the traffic between the page editor and the core service: saving, asking for file
 * information and finding a panel's colour. Requests go to a fake backend, where each test picks
 * them up by address and answers by hand, which lets it look at the state between two answers.
 * Navigation and the grid service are stubs, so leaving the editor shows only as a call of
 * `navigateToGrid`.
 */
import type { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of } from 'rxjs';
import { GridService } from '../core/boards/grid.service';
import { EditorExitTarget } from '../core/navigation/editor-exit-target';
import { NavigationService } from '../core/navigation/navigation.service';
import { NavigationMode } from '../model/options/navigation-mode';
import { type ContentPage, createEditorPage } from '../model/editor/content-page';
import { aPanel } from '../testing/a-panel';
import { fakeServices } from '../testing/core-service';
import { createAudio } from '../editing/content-kinds/audio/audio-kind';
import { EditorService } from './editor.service';
import { addContent } from '../model/editor/add-content';
import type { SaveRequest } from './saving/save-request';

describe('EditorService', () => {
  const navigateToGrid = vi.fn();
  let http: HttpTestingController;
  let editor: EditorService;
  // A timer fires after the promise callbacks that are already waiting, so awaiting this lets a
  // failed request be dealt with first.
  const later = () => new Promise((resolve) => setTimeout(resolve));

  beforeEach(() => {
    // The mock is shared by all tests here; without the reset, calls of an earlier one would
    // count.
    navigateToGrid.mockReset();
    http = fakeServices([
      { provide: NavigationService, useValue: { navigateToGrid } },
      { provide: GridService, useValue: { GridsUrl: 'grids', getRootGridId: () => of(1) } },
    ]);
    editor = TestBed.inject(EditorService);
  });
  // Fails a test that leaves a request unclaimed. That is how tests prove that nothing more was
  // sent, such as pages after a failed upload.
  afterEach(() => http.verify());

  describe('saves', () => {
    let page: ContentPage;
    let request: SaveRequest;
    const outcome = vi.fn();
    // `save` of the service is deferred, so nothing is sent before this subscribes. The outcome is
    // recorded as a word, which also shows when there was none yet.
    const save = (changes: Partial<SaveRequest> = {}) =>
      editor.save({ ...request, ...changes }).subscribe({ next: () => outcome('saved'), error: () => outcome('failed') });

    beforeEach(() => {
      outcome.mockReset();
      page = createEditorPage();
      const target = { switchTo: EditorExitTarget.Grid, parentGridId: 3 };
      request = { panelId: 7, contentPages: [page], pageMode: true, hasSignificantChange: true, ...target };
    });

    it('the files first, then the pages, and leads back to the board', () => {
      const audio = addContent(page, 0, 'AudioContent', createAudio('blob:1'));
      // Registers the file as new for this content; the `blob:1` above is only its local reference
      // until the upload is answered.
      page.layout.cells[0].setFile(audio, new File([], 'a.mp3'));
      save();
      // The body is empty: the stored file's id comes from the location header, and `abc` must
      // turn up in the pages sent next.
      http.expectOne('http://core/files/audios').flush(null, { headers: { location: 'http://core/files/audios/abc' } });
      const pages = http.expectOne('http://core/panels/7/pagecontent');
      expect(pages.request.body).toMatchObject([
        { order: 1, hasSignificantChanges: true, layoutContent: { cells: [{ content: { audioContents: [{ file: 'abc' }] } }] } },
      ]);
      // The files are stored but the pages aren't answered yet, so neither success nor navigation
      // may have happened.
      expect([outcome.mock.calls, navigateToGrid.mock.calls]).toEqual([[], []]);
      pages.flush(null);
      expect(outcome).toHaveBeenCalledWith('saved');
      expect(navigateToGrid).toHaveBeenCalledWith(3, NavigationMode.NAVIGATION_SLEEP);
    });

    // The second case answers 200 without a location. The upload worked, but the pages would have
    // no id to refer to, so it has to count as a failure.
    it.each([
      ['can’t be stored', { status: 500, statusText: 'Server Error' }],
      ['is stored nobody knows where', { status: 200, statusText: 'OK' }],
    ])('nothing when a file %s, and stays open', (_, answer) => {
      const audio = addContent(page, 0, 'AudioContent', createAudio('blob:1'));
      page.layout.cells[0].setFile(audio, new File([], 'a.mp3'));
      save();
      http.expectOne('http://core/files/audios').flush(null, answer);
      expect([outcome.mock.calls, navigateToGrid.mock.calls]).toEqual([[['failed']], []]);
      // The content keeps its local reference, so the open editor still has the sound.
      expect(audio.content.file).toBe('blob:1');
    });

    it('nothing without a panel to save it for', () => {
      // 0 counts as no panel: `save` fails before it starts an upload.
      save({ panelId: 0 });
      expect(outcome).toHaveBeenCalledWith('failed');
    });
  });

  it('asks once for what is known of a page’s files, also when one is gone', async () => {
    const page = createEditorPage();
    for (const file of ['gone', 'a']) addContent(page, 0, 'AudioContent', createAudio(file));
    const asking = editor.getFileInfos(page);
    http.expectOne('http://core/files/information/audios/gone').flush('', { status: 404, statusText: 'Not Found' });
    await later();
    http.expectOne('http://core/files/information/audios/a').flush({ fileName: 'Klingel' });
    await asking;
    // Infos are kept by content id: `gone` was added first, so `a` has 2. The failed one leaves no
    // entry.
    expect(page.layout.cells[0].fileInfos).toEqual({ 2: { fileName: 'Klingel' } });
    // Only what has no entry is asked for again, so `gone` is requested and `a` isn't. It isn't
    // awaited, as that request gets no answer.
    void editor.getFileInfos(page);
    http.expectOne('http://core/files/information/audios/gone');
  });

  // With three colours counted round, column 4 gives 4 % 3 = 1, '#b', and row 3 gives 3 % 3 = 0,
  // '#a'. In both cases, mixing up row and column would give the other colour. Parent 0 stands for
  // the home board, whose id 1 comes from the grid stub.
  it.each([
    ['its place on the board', { parentGridId: 4, row: 0, column: 4 }, 4, true, '#b'],
    ['the home board', { parentGridId: 0, row: 3, column: 4 }, 1, false, '#a'],
  ])('knows the colour that a panel has from %s', async (_, panel, gridId, columnColored, normal) => {
    const colors = ['#a', '#b', '#c'].map((color) => ({ normal: color, hover: color, down: color }));
    // `firstValueFrom` subscribes at once, so the request is already out when the next line looks
    // for it.
    const color = firstValueFrom(editor.getPanelColor(aPanel(panel)));
    http.expectOne(`http://core/grids/${gridId}/grid-design`).flush({ colors, secondaryEnabled: true, columnColored });
    expect((await color)?.normal).toBe(normal);
  });

  it('shows a panel as white as its board does while that has no design', async () => {
    const color = firstValueFrom(editor.getPanelColor(aPanel({ parentGridId: 4 })));
    // Only a missing design turns into white; other errors are passed on to the caller.
    http.expectOne('http://core/grids/4/grid-design').flush('', { status: 404, statusText: 'Not Found' });
    expect((await color)?.normal).toBe('#ffffff');
  });
});
