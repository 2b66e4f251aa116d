/**
 * Playback states as numbers; PAUSED is 0 and hence falsy.
 */
export enum AudioStatus {
  PAUSED = 0,
  PLAYING = 1,
  STOPPED = 2,
}
