import type { UploadState } from '../options/upload-state';

/** How far the core service has come with a video. */
export interface TranscodingStatus {
  progression: UploadState;
  /** 0 to 100. */
  percentage: number;
  /** Absent until there is a picture of the video. */
  thumbnailPath?: string | null;
}
