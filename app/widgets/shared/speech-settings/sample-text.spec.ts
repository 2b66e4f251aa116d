/*
 * Checks that `sampleText` replaces one introduction by another but leaves other text alone.
 */
import { TtsLanguages } from '../../../model/options/tts-languages';
import { sampleText } from './sample-text';

it('lets a voice introduce itself, unless somebody has written something else', () => {
  // Rests on the order of `TtsLanguages`: German first, English third.
  const [german, , english] = TtsLanguages;
  const introduction = sampleText('', german, german.voices[0]);
  expect(introduction).toBe('Mein Name ist Conrad');
  expect(sampleText(introduction, english, english.voices[0])).toBe('My name is Abbi');
  expect(sampleText('Guten Tag', english, english.voices[0])).toBe('Guten Tag');
});
