/*
 * Checks how the words of a page's sound follow the page's texts after the sound was made. Texts
 * go in through addContent, noteTexts keeps them as the state to compare with, and wordsOn reads
 * what soundsOf and wordsOf make of the differences. Nothing is really spoken: take gets an empty
 * file.
 */
import { wordsOf } from '../../core/media/sound/speech-renewal';
import { createAudio } from '../../editing/content-kinds/audio/audio-kind';
import { createText } from '../../editing/content-kinds/text/text-kind';
import { addContent } from '../../model/editor/add-content';
import { createEditorPage, type ContentPage } from '../../model/editor/content-page';
import { removeContent } from '../../model/editor/remove-content';
import { duplicatePage } from '../pages/copy-page';
import { noteTexts, soundsOf } from './page-speech';

const wordsOn = (page: ContentPage) => soundsOf(page).map(wordsOf);

it('follows what is written on the page and its copies since the sound came', async () => {
  const page = createEditorPage();
  const write = (text: string) => addContent(page, 0, 'TextContent', { ...createText(), text });
  const [plan, wish] = [write('Montag\n\nNudeln'), write('Guten Appetit')];
  const spoken = { text: 'Montag\n\nNudeln\nGuten Appetit', voice: 'de-DE-KatjaNeural', speed: 1 };
  const sound = addContent(page, 0, 'AudioContent', createAudio('1', spoken));
  // Has to come after both texts are written: what is added later, such as 'Mahlzeit', then counts
  // as a change from '' to its words.
  noteTexts(page, sound);

  removeContent(page, wish);
  expect(wordsOn(page)).toEqual(['Montag\n\nNudeln']);
  write('Mahlzeit');
  expect(wordsOn(page)).toEqual(['Montag\n\nNudeln\nMahlzeit']);
  const copy = await duplicatePage(page);
  // The copy was made before this, so it must go on saying 'Nudeln'.
  plan.content.text = 'Montag\n\nReis';
  expect([page, copy].map(wordsOn)).toEqual([['Montag\n\nReis\nMahlzeit'], ['Montag\n\nNudeln\nMahlzeit']]);

  // Notes the texts anew, so the next change runs from 'Reis' to 'Geschlossen', not from 'Nudeln'.
  soundsOf(page)[0].take(new File([], 'neu.mp3'), { ...spoken, text: 'Montag\n\nReis\nMahlzeit' });
  plan.content.text = 'Geschlossen';
  expect(wordsOn(page)).toEqual(['Geschlossen\nMahlzeit']);
});

it('says a document once that holds all of the one before, also when it is saved again', () => {
  const page = createEditorPage();
  const [voice, speed] = ['de-DE-KatjaNeural', 1];
  noteTexts(page, addContent(page, 0, 'AudioContent', createAudio('1', { text: 'Nudeln', voice, speed })));
  page.exchangedTexts = [['Nudeln', 'Nudeln\nMorgen zu']];
  const text = 'Nudeln\nMorgen zu';
  expect(wordsOn(page)).toEqual([text]);
  // Empties exchangedTexts by way of noteTexts; otherwise 'Nudeln' would be found again within the
  // new words.
  soundsOf(page)[0].take(new File([], 'neu.mp3'), { text, voice, speed });
  expect(wordsOn(page)).toEqual([text]);
});
