/*
 * Makes video records and describes their kind to the editor. A video names its file by
 * manifestFile, and a request can hold several videos.
 */
import type { VideoContentRecord } from '../../../model/mappers/records/media.record';
import { isStoredFile } from '../../../model/mappers/file-reference';
import { slotIn } from '../../files/file-slot';
import type { MainKind } from '../content-kind';

export function createVideo(manifestFile: string): VideoContentRecord {
  return { manifestFile, volume: 1, startsAt: 0 };
}

export const videoKind: MainKind<'VideoContent'> = {
  name: 'Video',
  icon: 'video',
  // Once the video is stored, no icon is given; until then it is 'video_file'.
  previewIcon: ({ manifestFile }) => (isStoredFile(manifestFile) ? undefined : 'video_file'),
  files: (video) => ({ main: slotIn('videos', video) }),
  read: (request) => request.videoContents,
  write: (request, { content }) => request.videoContents.push(content),
};
