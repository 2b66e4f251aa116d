/** What a spoken audio was made from. */
export interface TranscriptionData {
  text: string;
  speed: number;
  /** Id of a voice of the speech service. */
  voice: string;
}

export interface AudioContent {
  /** The file's id, not its URL. */
  file: string;
  /** 0 to 1. */
  volume: number;
  startsAt: number;
  transcriptionData?: TranscriptionData;
}
