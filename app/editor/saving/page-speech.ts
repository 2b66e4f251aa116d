import type { ContentPage } from '../../model/editor/content-page';
import type { TranscriptionData } from '../../model/contents/audio-content';

/** What a page says by itself, with the way to replace it. */
export function soundsOf({ layout }: ContentPage) {
  return layout.cells.flatMap((cell) =>
    cell.contents.flatMap((content) => {
      if (content.type !== 'AudioContent') return [];
      const sound = content.content;
      const take = (speech: File, transcription: TranscriptionData) => {
        sound.transcriptionData = transcription;
        cell.setFile(content, speech);
      };
      return { sound, take };
    }),
  );
}
