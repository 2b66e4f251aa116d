/*
 * Builds the record of a new sound and tells the editor which file it names and where sounds lie
 * in a page's request.
 */
import type { AudioContentRecord, TranscriptionDataRecord } from '../../../model/mappers/records/media.record';
import { slotIn } from '../../files/file-slot';
import type { MainKind } from '../content-kind';

/** @param transcriptionData from which the sound was spoken */
export function createAudio(file: string, transcriptionData?: TranscriptionDataRecord): AudioContentRecord {
  // Without transcription data the key still exists but holds undefined, which JSON leaves out.
  return { file, volume: 1, startsAt: 0, transcriptionData };
}

export const audioKind: MainKind<'AudioContent'> = {
  name: 'Audio',
  icon: 'audio',
  files: (audio) => ({ main: slotIn('audios', audio) }),
  read: (request) => request.audioContents,
  // Appends to the request's own array, which must exist by then.
  write: (request, { content }) => request.audioContents.push(content),
};
