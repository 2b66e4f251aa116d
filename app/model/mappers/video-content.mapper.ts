/*
 * Maps videos between record and model: reading puts the caller's prefix on the manifest file,
 * writing turns the address back into a reference.
 */
import { VideoContent } from '../contents/video-content';
import { fileReference, prefixFileReference } from './file-reference';
import { type Incomplete, given } from './reading';
import type { VideoContentRecord } from './records/media.record';

/**
 * Volume and start have the fallbacks 1 and 0, so a sparse record still gives numbers for both.
 */
export function fromVideoContentDto(record: Incomplete<VideoContentRecord>, prefix: string): VideoContent {
  return new VideoContent(
    prefixFileReference(record.manifestFile, prefix),
    given(record.volume, 1, 'video volume'),
    given(record.startsAt, 0, 'video start'),
  );
}

export function toVideoContentRequest(video: VideoContent): VideoContentRecord {
  return { manifestFile: fileReference(video.manifestUrl), volume: video.volume, startsAt: video.startsAt };
}
