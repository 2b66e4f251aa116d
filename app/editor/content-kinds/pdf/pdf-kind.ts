/*
 * Describes PDF contents: saving appends each to a list, and slotIn provides for their file.
 */
import { slotIn } from '../../files/file-slot';
import type { MainKind } from '../content-kind';

export const pdfKind: MainKind<'PdfContent'> = {
  name: 'Pdf',
  icon: 'pdf',
  files: (pdf) => ({ main: slotIn('pdfs', pdf) }),
  write: (request, { content }) => request.pdfContents.push(content),
};
