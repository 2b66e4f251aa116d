/*
 * Guards rules of the option tables that types can't express: when the date format changes, how
 * keys become commands, and that voices and sample sentences fit together.
 */
import { DisplayTimeOption } from './display-time-option';
import { commandForKey, InputCommand } from './input-command';
import { defaultTtsVoice } from './defaults';
import { TtsLanguages, TtsSampleSentences } from './tts-languages';

describe('option tables', () => {
  it('keeps the date format when the display time is no longer limited', () => {
    const displayTime = new DisplayTimeOption();
    // One object goes through all three choices, as the middle one must show the format left by
    // the first.
    const formats = (['Anzeigen zwischen (Jährlich)', 'Anzeige nicht begrenzen', 'Anzeigen bis'] as const).map((option) => {
      displayTime.option = option;
      return displayTime.format;
    });
    expect(formats).toEqual(['dd.mm.', 'dd.mm.', 'dd.mm.yy']);
  });

  it('knows the space bar whatever character the layout gives it', () => {
    expect(commandForKey({ key: '\u00a0', code: 'Space' })).toBe(InputCommand.ENTER);
    expect(commandForKey({ key: '+', code: 'BracketRight' })).toBe(InputCommand.SCAN);
    expect(commandForKey({ key: 'a', code: 'KeyA' })).toBeUndefined();
  });

  it('offers 64 voices, each in a language with a sample sentence', () => {
    const voices = TtsLanguages.flatMap((language) => language.voices.map((voice) => voice.value));
    // The set drops duplicates, so a voice listed twice fails here too.
    expect(new Set(voices).size).toBe(64);
    expect(voices[0]).toBe(defaultTtsVoice);
    // A language without a sentence makes the lookup throw, which also fails the test.
    expect(TtsLanguages.every(({ language, direction }) => TtsSampleSentences[language].ltr === (direction === 'ltr'))).toBe(true);
  });
});
