/** One report of a running upload. `fileId` is only there once the upload has ended. */
export interface UploadProgress {
  /** 0 to 100 */
  percentage: number;
  /** The "location" of the stored file; its last path segment is the file's id. "" when the service named none. */
  fileId?: string;
}
