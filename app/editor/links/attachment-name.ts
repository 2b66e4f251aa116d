import type { FileInfoService } from '../../core/media/files/file-info.service';
import type { Attachment } from '../../model/board/attachment';

/** As people know it. A document that can't be asked for hides no other. */
export async function attachmentName(fileInfoService: FileInfoService, { documentGuid }: Attachment): Promise<string> {
  try {
    const { fileName, fileExtension } = await fileInfoService.getDocumentInfo(documentGuid);
    return `${fileName}.${fileExtension.toLowerCase()}`;
  } catch {
    return 'Unbekanntes Dokument';
  }
}
