/** What the service knows of a stored file. */
export interface FileInformation {
  /** Without extension. */
  fileName: string;
  fileExtension: string;
  contentType?: string;
  /** Bytes. */
  contentLength: number;
  /** Date text. */
  uploadDateTime: string;
  /** Pixels; only of pictures. */
  width?: number;
  height?: number;
}

/** Of a picture box, which may have a sound beside its picture. */
export interface BoxFileInformation extends FileInformation {
  audioFileInformation?: FileInformation;
}
