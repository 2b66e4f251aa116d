/*
 * Picks an icon name by the kind of content; for web, video and PDF content the address or file
 * decides too. Kinds not listed get undefined.
 */
import type { EditorContent } from '../../model/editor/editor-content';
import { isLocalAddress } from '../../model/mappers/file-reference';

/** For kinds without a picture, and for files of which the service has made none yet. */
export function previewIconOf({ type, content }: EditorContent): string | undefined {
  switch (type) {
    case 'ListContent':
      return 'list_check';
    case 'GameContent':
      return 'stadia_controller';
    case 'H5pTaskContent':
      return 'web_asset';
    case 'YouTubeContent':
      return 'yt';
    case 'WebContent':
      return typeof content.url === 'string' ? 'captive_portal' : 'code';
    case 'VideoContent':
      return isStored(content.manifestFile) ? undefined : 'video_file';
    case 'PdfContent':
      // A stored 'a.png' gives undefined, while a stored 'a.pdf' or a missing file gives
      // 'pdf_colored'.
      return isStored(content.file) && !content.file.endsWith('.pdf') ? undefined : 'pdf_colored';
    default:
      return undefined;
  }
}

function isStored(reference: string | undefined): boolean {
  return !!reference && !isLocalAddress(reference);
}
