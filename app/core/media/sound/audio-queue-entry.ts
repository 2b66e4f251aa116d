/**
 * How a play request went. "stopped": something else stopped or replaced it, so whatever was to follow is off.
 * "ended": whoever waited for it may go on.
 */
export type PlaybackEnd = 'ended' | 'stopped';

/** What the player reads of an audio content. */
export interface PlayableAudio {
  /** Identifier of the stored file. */
  file: string;
  /** Start volume, 0 to 1. */
  volume: number;
  transcriptionData?: { text: string } | null;
}

interface AudioQueueEntryBase {
  /** Start volume, 0 to 1. */
  volume: number;
  /** Transcriptions of what is heard; screens ask by them what is playing. */
  texts?: string[];
  /** Makes what is heard in its place when it can't be had. */
  substitute?: () => Promise<Blob>;
}

/** One element of the playback queue; `audioType` tells what `audio` holds. */
export type AudioQueueEntry = AudioQueueEntryBase &
  (
    | { audioType: 'fileId' | 'url'; audio: string }
    | { audioType: 'file' | 'blob'; audio: Blob }
    /** Files that start together. */
    | { audioType: 'fileIdList'; audio: string[] }
  );
