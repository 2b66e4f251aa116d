/*
 * Reads a sound with its optional spoken text from the service's record and writes it back in the
 * same shape. The box mappers call both directions for boxes that carry a sound.
 */
import type { AudioContent } from '../contents/audio-content';
import { defaultTtsVoice } from '../options/defaults';
import { type Incomplete, given } from './reading';
import type { AudioContentRecord } from './records/media.record';

/** Sounds keep the id of their file; the player makes the URL. */
export function fromAudioContentDto(record: Incomplete<AudioContentRecord> | null | undefined): AudioContent | undefined {
  // No record means no sound, and that is undefined here. Callers whose model wants null add it
  // themselves with ?? null.
  if (!record) return undefined;
  const transcription = record.transcriptionData;
  return {
    file: given(record.file, '', 'audio file'),
    volume: given(record.volume, 1, 'audio volume'),
    startsAt: given(record.startsAt, 0, 'audio start'),
    transcriptionData: transcription
      ? {
          text: given(transcription.text, '', 'spoken text'),
          speed: given(transcription.speed, 1, 'speech speed'),
          voice: given(transcription.voice, defaultTtsVoice, 'speech voice'),
        }
      : undefined,
  };
}

export function toAudioContentRequest(audio: AudioContent): AudioContentRecord {
  const { file, volume, startsAt, transcriptionData } = audio;
  // Copied field by field, so that nothing else an object may carry at runtime reaches the
  // service. Without a transcription the field stays undefined, which JSON leaves out.
  return {
    file,
    volume,
    startsAt,
    transcriptionData: transcriptionData && {
      text: transcriptionData.text,
      voice: transcriptionData.voice,
      speed: transcriptionData.speed,
    },
  };
}
