/*
 * Makes YouTube clips and describes their kind to the editor. A clip names its video by videoId,
 * which starts empty, so the kind lists no files.
 */
import type { YouTubeContentRecord } from '../../../model/mappers/records/media.record';
import type { MainKind } from '../content-kind';

export function createClip(autoplay = true): YouTubeContentRecord {
  return {
    videoId: '',
    enhancedPrivacyMode: true,
    autoplay,
    mute: false,
    showControls: false,
    forceClosedCaptions: false,
    closedCaptionsLanguage: undefined,
  };
}

export const youTubeKind: MainKind<'YouTubeContent'> = {
  name: 'YouTube Video',
  icon: 'yt',
  previewIcon: () => 'yt',
  read: (request) => request.youTubeContents,
  write: (request, { content }) => request.youTubeContents.push(content),
};
