import type { SoundInPlace, TextChange } from '../../core/media/sound/speech-renewal';
import { createTaskFiles, setTaskFile } from '../../editing/files/task-files';
import type { ContentPage } from '../../model/editor/content-page';
import type { EditorContent } from '../../model/editor/editor-content';

/** What a page says by itself. */
export function soundsOf(page: ContentPage): SoundInPlace[] {
  return contentsOf(page).flatMap((content) => soundOf(content, page) ?? []);
}

/** Nothing for a content that doesn't speak for its page. */
export function soundOf(content: EditorContent, page: ContentPage): SoundInPlace | undefined {
  const sound = recordOfSound(content);
  if (!sound) return undefined;
  const take: SoundInPlace['take'] = (speech, transcription) => {
    sound.transcriptionData = transcription;
    const cell = page.layout.cells[content.cellIndex];
    if (content.type === 'CategoryAssignmentTaskContent') {
      const { files } = (cell.newTaskContentFiles[content.id] ??= { type: content.type, files: createTaskFiles() });
      setTaskFile(files, 'audioContentFile', speech);
    } else cell.setFile(content, speech);
    noteTexts(page, content);
  };
  return { sound, texts: changesSince(content, page), take };
}

/** For whoever gives a page a new sound: from here on that follows what is written. */
export function noteTexts(page: ContentPage, content: EditorContent): void {
  if (!recordOfSound(content)) return;
  page.formerTexts[content.id] = textsOf(page);
  page.exchangedTexts = []; // it says the present document
}

function changesSince({ id }: EditorContent, page: ContentPage): TextChange[] {
  const [before, now] = [page.formerTexts[id] ?? {}, textsOf(page)];
  const texts = Object.keys({ ...before, ...now }).map((text): TextChange => [before[text] ?? '', now[text] ?? '']);
  return [...texts, ...page.exchangedTexts];
}

/** By content id. */
function textsOf(page: ContentPage): Record<string, string> {
  return Object.fromEntries(contentsOf(page).map((content) => [content.id, textOf(content)]));
}

function contentsOf({ layout }: ContentPage): EditorContent[] {
  return layout.cells.flatMap(({ contents }) => contents);
}

function recordOfSound({ type, content }: EditorContent) {
  if (type === 'AudioContent') return content;
  // The only task that can be renamed outside its editor.
  return type === 'CategoryAssignmentTaskContent' ? content.audioContent : undefined;
}

function textOf({ type, content }: EditorContent): string {
  if (type === 'TextContent') return content.text;
  return (type === 'CategoryAssignmentTaskContent' && content.textContent?.text) || '';
}
