/*
 * Checks what the settings begin with, when they are told and when a voice is remembered. The
 * helper opens the component with given inputs and collects everything it emits, while
 * localStorage plays the part of earlier use.
 */
import { TestBed } from '@angular/core/testing';
import { TtsLanguages } from '../../model/options/tts-languages';
import { LanguageSelectionComponent } from './language-selection.component';
import { TtsConfigurationComponent, type TtsSettings } from './tts-configuration.component';
import { By } from '@angular/platform-browser';

async function open(inputs: { startingVoice?: string; startingSpeed?: number } = {}) {
  const fixture = TestBed.createComponent(TtsConfigurationComponent);
  const told: TtsSettings[] = [];
  // Before the first change detection: the effect emits during it, and an output doesn't repeat
  // itself for latecomers.
  fixture.componentInstance.settings$.subscribe((settings) => told.push(settings));
  // Also before it, as ngOnInit reads the inputs just once.
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  fixture.autoDetectChanges();
  await fixture.whenStable();
  const chooseLanguage = async (index: number) => {
    const languages = fixture.debugElement.query(By.directive(LanguageSelectionComponent));
    (languages.componentInstance as LanguageSelectionComponent).languageChange.emit(TtsLanguages[index]);
    await fixture.whenStable();
  };
  return { told, chooseLanguage };
}

beforeEach(() => localStorage.clear());

it.each([
  ['nothing', undefined, undefined, 'de-DE-ConradNeural', 1],
  ['the voice chosen last', undefined, 0.5, 'en-GB-BellaNeural', 0.5],
  ['a voice that is given', 'de-CH-JanNeural', 1.5, 'de-CH-JanNeural', 1.5],
  ['a speed that is offered no longer', 'de-CH-JanNeural', 2, 'de-CH-JanNeural', 1],
])('begins with %s', async (what, startingVoice, startingSpeed, selectedVoice, speed) => {
  if (what !== 'nothing') localStorage.setItem('ttsVoice', 'en-GB-BellaNeural');
  const { told } = await open({ startingVoice, startingSpeed });
  // Exactly one: ngOnInit sets language, voice and speed before the effect runs. A speed of 2 lies
  // beyond 1.5 and becomes 1.
  expect(told).toEqual([{ selectedVoice, selectedLanguage: expect.anything(), speed }]);
  // Beginning with a voice doesn't store it; only choosing does.
  expect(localStorage.getItem('ttsVoice')).toBe(what === 'nothing' ? null : 'en-GB-BellaNeural');
});

it('waits for a language when the voice chosen last is offered no longer', async () => {
  localStorage.setItem('ttsVoice', 'de-DE-GoneNeural');
  const { told, chooseLanguage } = await open();
  // The unknown voice leaves the language undefined, and without one the effect emits nothing.
  expect(told).toEqual([]);
  await chooseLanguage(2);
  // Language and voice change together, so they are told once. The voice is the first of that
  // language.
  expect(told).toEqual([{ selectedVoice: 'en-GB-AbbiNeural', selectedLanguage: TtsLanguages[2], speed: 1 }]);
  expect(localStorage.getItem('ttsVoice')).toBe('en-GB-AbbiNeural');
});
