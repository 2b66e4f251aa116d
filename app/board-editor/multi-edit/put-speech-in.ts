import { forEachAudioContent } from '../../model/mappers/content-audio-walker';
import type { ContentDescriptorRequest } from '../../model/mappers/records/content-descriptor.record';

/**
 * Puts new speech files in their places. Tells whether the pages can be saved: not when one of their texts could not be
 * spoken.
 * @param fileOf the files by their placeholders; nothing for those that could not be made
 */
export function putSpeechIn(pages: readonly ContentDescriptorRequest[], fileOf: ReadonlyMap<string, string | undefined>): boolean {
  let isComplete = true;
  for (const page of pages) {
    forEachAudioContent(page, (audio) => {
      if (!fileOf.has(audio.file)) return;
      const file = fileOf.get(audio.file);
      if (file) audio.file = file;
      else isComplete = false;
    });
  }
  return isComplete;
}
