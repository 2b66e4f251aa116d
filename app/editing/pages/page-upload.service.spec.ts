/*
 * Checks, with a faked server, that saving repeatedly uploads a file only when the server doesn't
 * have it. One page with one PDF goes through three tries, and each depends on what the one before
 * left in the content.
 */
import { TestBed } from '@angular/core/testing';
import { addContent } from '../../model/editor/add-content';
import { createEditorPage } from '../../model/editor/content-page';
import { fakeServices } from '../../testing/core-service';
import { fileRecords } from '../files/file.service';
import { PageUploadService } from './page-upload.service';

it('sends a file again that was tidied up between two tries to save, and no other', () => {
  const server = fakeServices();
  const service = TestBed.inject(PageUploadService);
  const page = createEditorPage();
  const content = addContent(page, 0, 'PdfContent', fileRecords.PdfContent('blob:1'));
  page.layout.cells[0].setFile(content, new File(['x'], 'Brief.pdf'));
  const answer = (path: string, status: number, location = '') =>
    server.expectOne(`http://core/files/${path}`).flush({}, { status, statusText: '-', headers: { location } });

  service.uploadNewContentFiles([page]).subscribe();
  answer('pdfs', 201, '/core/files/pdfs/one');
  service.uploadNewContentFiles([page]).subscribe();
  // The first upload has put "one" into the content, so this try asks about that id first. The
  // answer 200 means there is nothing to send.
  answer('information/pdfs/one', 200);
  // Fails if a second upload is waiting unanswered.
  server.verify();
  service.uploadNewContentFiles([page]).subscribe();
  // With 404 the file counts as gone and is posted again, which gives it the new id "two".
  answer('information/pdfs/one', 404);
  answer('pdfs', 201, '/core/files/pdfs/two');
  expect(content.content.file).toBe('two');
});
