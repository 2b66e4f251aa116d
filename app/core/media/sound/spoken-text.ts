import type { TranscriptionData } from '../../../model/contents/audio-content';

/** What the speech dialog made of a text. */
export interface SpokenText {
  audio: File;
  isAutomaticTransitionAudio: boolean;
  transcription: TranscriptionData;
}
