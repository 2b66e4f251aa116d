import type { NewAudioRequest, NewPictureRequest } from '../media/new-media.service';

/** What a panel asks its holder for. The holder has the file, the photo or the sound made and writes it into the content. */
export type PictureRequest = NewPictureRequest | 'remove';
export type AudioRequest = NewAudioRequest | 'stop' | 'play' | 'remove';

/** A button that shows an icon only. */
export interface Tool<Action> {
  action: Action;
  /** Tooltip, and what is read out. */
  label: string;
  /** Read out in its place where several buttons have the same tooltip. */
  name?: string;
  /** Class of the icon. */
  icon: string;
}

/** The ways to a sound. */
export const audioSources: readonly Tool<AudioRequest>[] = [
  { action: 'file', label: 'Datei hochladen', name: 'Audiodatei hochladen', icon: 'custom-icon-audio-file' },
  { action: 'transcribe', label: 'Versprachlichung', icon: 'custom-icon-transcribe' },
  { action: 'record', label: 'Aufnahme', icon: 'custom-icon-mic' },
];
