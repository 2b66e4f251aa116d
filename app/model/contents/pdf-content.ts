import { Content } from './content';

export class PdfContent extends Content {
  constructor(
    /** The file's whole URL, or the empty text. */
    readonly filePath: string,
  ) {
    super('PdfContent');
  }
}
