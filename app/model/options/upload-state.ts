/** How far the upload and conversion of a video has come. */
export enum UploadState {
  Uploading = 0,
  Transcoding = 1,
  Saving = 2,
  Finished = 3,
  Failed = 4,
}
