import { AudioStatus } from '../../../model/options/audio-status';
import type { PlaybackEnd } from './audio-queue-entry';
import type { AudioService } from './audio.service';

/** Milliseconds for which people wait for a sound to begin before they go on without it. */
export const PATIENCE = 4000;

/** For what follows a sound: answers "ended" also when nothing has begun after a few seconds. The sound may still come. */
export function untilHeard(audioService: AudioService, end: Promise<PlaybackEnd>): Promise<PlaybackEnd> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<PlaybackEnd>((resolve) => {
    timer = setTimeout(() => audioService.currentAudioStatus === AudioStatus.STOPPED && resolve('ended'), PATIENCE);
  });
  return Promise.race([end, late]).finally(() => clearTimeout(timer));
}
