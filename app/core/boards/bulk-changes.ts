import { forEachAudioContent } from '../../model/mappers/content-audio-walker';
import type { ContentDescriptorRequest } from '../../model/mappers/records/content-descriptor.record';
import type { TranscriptionDataRecord } from '../../model/mappers/records/media.record';

/** The contents of one panel while several are changed together: those of its tile, or of its pages. */
export interface BulkContents {
  /** Panel id. */
  id: number;
  parentGridId: number;
  name: string;
  /** Changed in place. */
  requests: ContentDescriptorRequest[];
  /** Something was changed: the panel is to be saved. */
  changes: boolean;
}

export interface BulkTextStyle {
  bold: boolean;
  italic: boolean;
  underline: boolean;
  position: string;
  color: string;
  fontFamily: string;
  scale: number;
}

/** Which parts of the style are taken over; `style` stands for bold, italic and underline together. */
export type BulkTextSwitches = Record<'style' | 'position' | 'color' | 'font' | 'size', boolean>;

export type BulkVoice = Omit<TranscriptionDataRecord, 'text'>;
export type BulkVoiceSwitches = Record<keyof BulkVoice, boolean>;

/** A text to be spoken; its file's id replaces the placeholder in the contents. */
export interface SpeechJob {
  placeholder: string;
  request: TranscriptionDataRecord;
}

export function changeTexts(contents: BulkContents, template: BulkTextStyle, switches: BulkTextSwitches): void {
  const cells = contents.requests.flatMap(({ layoutContent }) => layoutContent.cells);
  for (const text of cells.flatMap(({ content }) => content.textContents)) {
    const { bold, italic, underline, position, color, fontFamily, scale } = template;
    Object.assign(
      text.style,
      switches.style && { bold, italic, underline },
      switches.color && { color },
      switches.font && { fontFamily },
      switches.size && { scale },
    );
    if (switches.position) text.position = position;
    contents.changes = true;
  }
}

/** Recordings stay as they are: only what was spoken by the service can be spoken again. */
export function changeVoices(contents: BulkContents, template: BulkVoice, switches: BulkVoiceSwitches): SpeechJob[] {
  const jobs: SpeechJob[] = [];
  const change = (audio: Parameters<Parameters<typeof forEachAudioContent>[1]>[0]) => {
    const present = audio.transcriptionData;
    if (!present) return;
    const voice = switches.voice ? template.voice : present.voice;
    const speed = switches.speed ? template.speed : present.speed;
    if (voice === present.voice && speed === present.speed) return;
    const request = { speed, text: present.text, voice };
    const placeholder = crypto.randomUUID();
    audio.file = placeholder;
    audio.transcriptionData = request;
    contents.changes = true;
    jobs.push({ placeholder, request });
  };
  for (const request of contents.requests) forEachAudioContent(request, change);
  return jobs;
}
