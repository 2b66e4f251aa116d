/*
 * Wraps a new sound in a box with a place on the picture and an order of play, and links such
 * boxes to their list in the picture's request. The sound comes from `createAudio`, so boxed and
 * plain sounds start with the same values.
 */
import type { BoxedAudioContentRecord } from '../../../model/mappers/records/boxed-content.record';
import type { TranscriptionDataRecord } from '../../../model/mappers/records/media.record';
import { slotIn } from '../../files/file-slot';
import { createAudio } from '../audio/audio-kind';
import { locationOf, playOrder } from '../shared/new-box';
import type { BoxKind } from '../content-kind';

export function createBoxedAudio(
  file: string,
  order = 0,
  transcriptionData?: TranscriptionDataRecord,
  location = locationOf(50, 50),
): BoxedAudioContentRecord {
  return { order, location, audioContent: createAudio(file, transcriptionData), style: null, ...playOrder() };
}

export const boxedAudioKind: BoxKind<'BoxedAudioContent'> = {
  name: 'Audiobox',
  icon: 'boxed_audio',
  // The inner audio record names the file, not the box, so the slot is made from that one.
  files: ({ audioContent }) => ({ main: slotIn('audios', audioContent) }),
  read: (picture) => picture.boxedAudioContents,
  write: (picture, { content }) => picture.boxedAudioContents.push(content),
};
