/*
 * Runs `ModelMapperService` together with the real `AttachmentService`, while `CoreHttpService` is
 * reduced to four base addresses. The tests follow panels into the store of attachments, compare
 * the addresses that file names turn into, and make sure that an answer without a grid is refused.
 */
import { TestBed } from '@angular/core/testing';
import type { GridAnswer } from '../../../model/mappers/records/grid.record';
import type { PanelAnswer } from '../../../model/mappers/records/panel.record';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { AttachmentService } from './attachment.service';
import { ModelMapperService } from './model-mapper.service';

/**
 * An empty object will do, as no test here looks at a panel's settings.
 */
const settings = {} as PanelAnswer['data']['settings'];

/**
 * Only the two ids vary, so a test can tell which attachment was stored under which panel.
 */
function aPanel(id: number, attachmentId: number): PanelAnswer {
  return {
    data: {
      id,
      row: 0,
      column: 0,
      parentGridId: 1,
      panelContentDescriptors: [],
      hasPageContent: false,
      name: 'Montag',
      settings,
      attachments: [{ id: attachmentId, documentGuid: 'abc', isPubliclyDownloadable: true }],
    },
  };
}

describe('ModelMapperService', () => {
  let modelMapper: ModelMapperService;

  beforeEach(() => {
    // These have no slash at the end, since the mapper adds it.
    const urls = { PictureUrl: 'c/pictures', VideoUrl: 'c/videos', PdfUrl: 'c/pdfs', HtmlUrl: 'c/htmls' };
    TestBed.configureTestingModule({ providers: [{ provide: CoreHttpService, useValue: urls }] });
    modelMapper = TestBed.inject(ModelMapperService);
  });

  it('keeps the attachments of every panel that it reads, also of those in calendars', () => {
    modelMapper.fromPanelResponse(aPanel(7, 70));
    // The day holds the panel's whole answer, with `data` around it, just as the service gives a
    // single panel.
    const dayPanel = { id: 1, dayOfWeek: 1, panelId: 8, calendarId: 2, panel: aPanel(8, 80) };
    expect(modelMapper.fromCalendarDayPanelResponse(dayPanel).panel).toMatchObject({ id: 8, name: 'Montag' });
    const idsOf = (panelId: number) =>
      TestBed.inject(AttachmentService)
        .getAttachments(panelId)
        .map(({ id }) => id);
    // Panel 9 was never read and gives an empty list, not undefined.
    expect([idsOf(7), idsOf(8), idsOf(9)]).toEqual([[70], [80], []]);
  });

  it('gives each kind of file its own address', () => {
    // One name serves for all kinds, so that only the prefix can make the results differ.
    const file = 'abc';
    const content = modelMapper.fromCompositionContentResponse({
      id: 1,
      pictureContents: [{ file, style: { scaleType: 2, size: 100 } }],
      textContents: [],
      audioContents: [{ file, volume: 1, startsAt: 0 }],
      pictureWithContents: [],
      videoContents: [{ manifestFile: file, volume: 1, startsAt: 0 }],
      pdfContents: [{ file }],
      webContents: [{ file }],
      gameContents: [],
      youTubeContents: [],
    });
    expect(content.pictureContents[0]?.filePath).toBe('c/pictures/abc');
    // Sound keeps its bare file name, as there is no prefix for it.
    expect(content.audioContents[0].file).toBe('abc');
    expect(content.videoContents[0].manifestUrl).toBe('c/videos/abc');
    expect(content.pdfContents[0].filePath).toBe('c/pdfs/abc');
    expect(content.webContents[0].filePath).toBe('c/htmls/abc');
  });

  it('fails for an answer that is no board, so that no empty one is shown', () => {
    // A string has no `data`, so taking it apart gives undefined and the mapper's own message
    // appears.
    expect(() => modelMapper.fromGridResponse('<html>' as unknown as GridAnswer)).toThrow('no grid');
  });
});
