import type { VideoSize } from '../contents/konva-data.service';

/** For a video that doesn't tell its size. */
const unknownSize = { width: 35.5555, height: 20 };

export function createVideoSize(width: number, height: number): VideoSize {
  const size = { width: width || unknownSize.width, height: height || unknownSize.height };
  return { ...size, aspectRatio: size.width / size.height };
}

/** Also answers for what this browser can't play: the service will convert it. */
export function readVideoSize(address: string): Promise<VideoSize> {
  const video = document.createElement('video');
  return new Promise((resolve) => {
    const answer = () => resolve(createVideoSize(video.videoWidth, video.videoHeight));
    video.onloadedmetadata = answer;
    video.onerror = answer;
    video.preload = 'metadata';
    video.src = address;
  });
}
