/*
 * Describes PDF contents to the editor; a request can hold several, so writing appends.
 */
import { isStoredFile } from '../../../model/mappers/file-reference';
import { slotIn } from '../../files/file-slot';
import type { MainKind } from '../content-kind';

export const pdfKind: MainKind<'PdfContent'> = {
  name: 'Pdf',
  icon: 'pdf',
  // No icon just for a stored file whose reference lacks the .pdf ending.
  previewIcon: ({ file }) => (isStoredFile(file) && !file.endsWith('.pdf') ? undefined : 'pdf_colored'),
  files: (pdf) => ({ main: slotIn('pdfs', pdf) }),
  read: (request) => request.pdfContents,
  write: (request, { content }) => request.pdfContents.push(content),
};
