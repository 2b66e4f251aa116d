import type { WebContentRecord } from '../../../model/mappers/records/media.record';
import { slotIn } from '../../files/file-slot';
import type { MainKind } from '../content-kind';

/** @param file a stored HTML document */
export function createHtmlPage(file: string): WebContentRecord {
  return { restrictionType: 'CurrentSite', whitelist: [], url: undefined, file };
}

/** Its name and icon depend on whether it is a page of the web or a document of our own. */
export const webKind: MainKind<'WebContent'> = {
  previewIcon: ({ url }) => (typeof url === 'string' ? 'captive_portal' : 'code'),
  files: (page) => (page.file ? { main: slotIn('htmls', page) } : {}),
  read: (request) => request.webContents,
  write: (request, { content }) => request.webContents.push(content),
};
