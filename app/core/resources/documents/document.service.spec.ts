import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { Attachment } from '../../../model/board/attachment';
import { provideHttp } from '../../../testing/provide-http';
import { replaceMembers } from '../../../testing/replace-members';
import { PanelService } from '../../boards/panel.service';
import { DocumentService } from './document.service';

describe('DocumentService', () => {
  const getPageContentById = vi.fn();
  let http: HttpTestingController;
  let documents: DocumentService;
  let opened: { download: string; type: string }[];

  beforeEach(() => {
    opened = [];
    let made: Blob;
    // The address is the same for each blob, so `made` holds the latest one; a click can't learn
    // the media type from the address.
    replaceMembers(URL, { createObjectURL: (blob: Blob) => ((made = blob), 'blob:made'), revokeObjectURL: vi.fn() });
    vi.spyOn(window, 'open').mockReturnValue(null);
    // Needs a `function`: an arrow function wouldn't get the clicked link as `this`.
    vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
      opened.push({ download: this.download, type: made.type });
    });
    TestBed.configureTestingModule({
      providers: [provideHttp(), { provide: PanelService, useValue: { getPageContentById } }],
    });
    http = TestBed.inject(HttpTestingController);
    documents = TestBed.inject(DocumentService);
  });

  afterEach(() => http.verify());

  function aDocument(fileExtension: string): Attachment {
    return new Attachment(1, 'guid', true, { fileName: 'Plan', fileExtension, contentType: '', contentLength: 1, uploadDateTime: '' });
  }

  // With the file information at hand, `onClick` sends its request before it first waits, so the
  // request is there to be answered. Awaiting `done` before the flush would hang. The answer
  // claims to be HTML, to show that the service puts its own type in place of the delivered one.
  async function touch(attachment: Attachment, delivered = 'text/html'): Promise<void> {
    const done = documents.onClick(attachment);
    http.expectOne('/core/files/documents/guid').flush(new Blob(['<script>'], { type: delivered }));
    await done;
  }

  // 'JPG' is matched in lower case and becomes `image/jpeg`. SVG is a picture too, but may hold
  // scripts and is therefore downloaded.
  it.each([
    ['pdf', { download: '', type: 'application/pdf' }],
    ['JPG', { download: '', type: 'image/jpeg' }],
    ['docx', { download: 'Plan.docx', type: 'application/octet-stream' }],
    ['svg', { download: 'Plan.svg', type: 'application/octet-stream' }],
    ['html', { download: 'Plan.html', type: 'application/octet-stream' }],
  ])('opens a %s file so that no script in it can run', async (extension, expected) => {
    await touch(aDocument(extension));
    expect(opened).toEqual([expected]);
  });

  it('has a tab at hand before the touch is forgotten, though the service is slow', async () => {
    vi.useFakeTimers();
    onTestFinished(() => void vi.useRealTimers());
    const tab = { document, location: { replace: vi.fn() }, close: vi.fn() };
    const open = vi.spyOn(window, 'open').mockReturnValue(tab as unknown as Window);
    const { fileInformation } = aDocument('pdf');
    const done = documents.onClick(new Attachment(1, 'guid', true));
    // 900 ms is past the 800 of `TOUCH_COUNTS`, so the tab opens while the information is still
    // awaited.
    await vi.advanceTimersByTimeAsync(900);
    expect(open).toHaveBeenCalledOnce();
    http.expectOne(({ url }) => url.includes('information')).flush(fileInformation!);
    // Lets the waiting promises go on, after which the document itself is requested.
    await vi.advanceTimersByTimeAsync(0);
    http.expectOne('/core/files/documents/guid').flush(new Blob(['']));
    await done;
    expect(open).toHaveBeenCalledOnce();
    expect(tab.location.replace).toHaveBeenCalledWith('blob:made');
  });

  it('fetches a document once until the page closes', async () => {
    const attachment = aDocument('pdf');
    // The second touch finds the promise of the first in the map, though the document hasn't been
    // turned into an address yet.
    await Promise.all([touch(attachment), documents.onClick(attachment)]);
    await documents.onClick(attachment);
    expect(opened).toHaveLength(3);
    expect(documents.wasVisited(attachment)).toBe(true);
    documents.reset();
    expect(documents.wasVisited(attachment)).toBe(false);
    // `reset` frees addresses in a promise callback, which runs only after this wait.
    await Promise.resolve();
    expect(URL.revokeObjectURL).toHaveBeenCalledWith('blob:made');
    await touch(attachment);
  });

  it('finds the attachments that pages link to', () => {
    const page = (...ids: (number | null)[]) => ({
      layoutContent: {
        cells: [{ content: { pictureWithContents: [{ boxedLinkContents: ids.map((attachmentId) => ({ attachmentId })) }] } }],
      },
    });
    // Attachment 2 is linked twice, one link has no id and the last page has no pictures; 2 and 3
    // still come out once each, in the order of the list handed in.
    getPageContentById.mockReturnValue(of([page(2, null), page(2, 3), { layoutContent: { cells: [{ content: {} }] } }]));
    const used: Attachment[] = [];
    documents
      .getUsedAttachments(
        9,
        [1, 2, 3].map((id) => new Attachment(id, '', true)),
      )
      .subscribe((list) => used.push(...list));
    expect(used.map(({ id }) => id)).toEqual([2, 3]);
  });
});
