/** What the service knows of a stored file. */
export interface FileInformation {
  /** Without extension. */
  fileName: string;
  fileExtension: string;
  contentType: string;
  /** Bytes. */
  contentLength: number;
  /** Date text. */
  uploadDateTime: string;
  /** Pixels; of pictures only. */
  width?: number;
  height?: number;
  /** Of the sound that belongs to the picture of a box. */
  audioFileInformation?: FileInformation;
}
