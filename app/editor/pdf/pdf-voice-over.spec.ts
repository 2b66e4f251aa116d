/*
 * Runs speakPages over five of six pages that differ in their former sound and in their new text,
 * with a speech service that answers from memory. One pass covers new speech, a recording that
 * stays, a text that cannot be spoken and a request that fails. Afterwards the test compares the
 * texts behind the sounds of all pages and the messages that people got.
 */
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { TtsService } from '../../core/media/sound/tts.service';
import { createAudio } from '../../editing/content-kinds/audio/audio-kind';
import { WorkUnderWay } from '../../editing/under-way/work-under-way';
import { addContent } from '../../model/editor/add-content';
import { createEditorPage } from '../../model/editor/content-page';
import { fakeServices } from '../../testing/core-service';
import { replaceMembers } from '../../testing/replace-members';
import { EditorMenuService } from '../add-menu/editor-menu.service';
import { VideoSizes } from '../add-menu/video-sizes.service';
import { EditorSession } from '../editor-session';
import { PdfVoiceOver } from './pdf-voice-over';

const settings = { enableFullText: true, settings: { speed: 1, selectedVoice: 'Katja' } } as never;

it('has pages say their new documents in place of the last ones, and keeps what was recorded', async () => {
  replaceMembers(URL, { createObjectURL: (file: File) => `blob:${file.name}`, revokeObjectURL: () => undefined });
  // One text fails with an ordinary error and not with the limit error, so it must turn up in the
  // closing message. The text "..." has no word character and is refused by isValidText below.
  const createTTSAudio = ({ text }: { text: string }) => (text === 'Pizza' ? throwError(() => new Error()) : of(new Blob([text])));
  const ttsService = { createTTSAudio, isValidText: (text: string) => /\w/.test(text), getFileName: (text: string) => `${text}.mp3` };
  const told: string[] = [];
  // Warnings and errors land in one list in the order they were told, without their headings.
  const tell = (_: string, detail: string) => void told.push(detail);
  fakeServices([
    EditorSession,
    EditorMenuService,
    PdfVoiceOver,
    WorkUnderWay,
    { provide: TtsService, useValue: { ...ttsService, pdfVoicoverProgress$: { next: () => undefined } } },
    { provide: VideoSizes, useValue: {} },
    { provide: ToastService, useValue: { warn: tell, error: tell } },
  ]);
  // Three kinds of page: no argument gives a page without sound, an empty string a sound without
  // transcription, which counts as recorded, and a text gives earlier speech.
  const pageWith = (sound?: string) => {
    const page = createEditorPage();
    const speech = { text: sound ?? '', voice: 'Katja', speed: 1 };
    if (sound !== undefined) addContent(page, 0, 'AudioContent', createAudio('a', sound ? speech : undefined));
    return page;
  };
  const pages = [pageWith(), pageWith('Spaghetti'), pageWith(''), pageWith('Spaghetti'), pageWith('Spaghetti'), pageWith()];
  // The page numbers in the messages come from the position in the session, so the pages must be
  // opened there first.
  TestBed.inject(EditorSession).open(pages);
  const texts = ['Linsen', '', 'Suppe', '...', 'Pizza'];
  // Shifted by one, so the first page is never asked for and must not be complained about, silent
  // as it is.
  const asked = texts.map((fullText, index) => ({ page: pages[index + 1], fullText }));
  asked[1] = { page: pages[2], fullText: 'Fisch' };
  await TestBed.inject(PdfVoiceOver).speakPages(asked, settings);
  // Lists all contents of the cell, so new speech added beside the old one instead of replacing it
  // would show up as a second entry.
  const heard = pages.map(({ layout }) =>
    layout.cells[0].contents.map(({ content }) => (content as { transcriptionData?: { text: string } }).transcriptionData?.text),
  );
  // Page 3 keeps its recording, page 5 its old speech because "..." cannot be spoken, and page 6
  // stays silent because its request failed.
  expect(heard).toEqual([[], ['Linsen'], [undefined], ['Suppe'], ['Spaghetti'], []]);
  expect(told).toEqual(['Die Seite 3 behält ihr Audio.', 'Ohne Text oder Ton: Seite 6. Noch mit dem alten Text: Seite 5.']);
});
