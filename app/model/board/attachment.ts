import type { FileInformation } from './file-information';

/** A document that the pages of a panel can link to. */
export class Attachment {
  constructor(
    readonly id: number,
    readonly documentGuid: string,
    readonly isPubliclyDownloadable: boolean,
    /** Absent until a screen asks for it and puts it here. */
    public fileInformation?: FileInformation,
  ) {}
}
