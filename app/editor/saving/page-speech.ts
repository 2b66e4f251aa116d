import type { SoundInPlace } from '../../core/media/sound/speech-renewal';
import { createTaskFiles, setTaskFile } from '../../editing/files/task-files';
import type { ContentPage, EditorCell } from '../../model/editor/content-page';
import type { EditorContent } from '../../model/editor/editor-content';

/** What a page says by itself, with the way to replace it. */
export function soundsOf({ layout }: ContentPage) {
  return layout.cells.flatMap((cell) => cell.contents.flatMap((content) => soundIn(cell, content) ?? []));
}

function soundIn(cell: EditorCell, content: EditorContent): (SoundInPlace & { sound: object }) | undefined {
  if (content.type === 'AudioContent') {
    const sound = content.content;
    return {
      sound,
      take: (speech, transcription) => {
        sound.transcriptionData = transcription;
        cell.setFile(content, speech);
      },
    };
  }
  // The only task that can be renamed outside its editor.
  const sound = content.type === 'CategoryAssignmentTaskContent' && content.content.audioContent;
  if (!sound) return undefined;
  return {
    sound,
    take: (speech, transcription) => {
      sound.transcriptionData = transcription;
      const { type } = content;
      const { files } = (cell.newTaskContentFiles[content.id] ??= { type, files: createTaskFiles() });
      setTaskFile(files, 'audioContentFile', speech);
    },
  };
}
