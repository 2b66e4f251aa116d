/*
 * Drives the speech dialog as people do, through its buttons and text field, in a real dialog
 * window. The services behind it are fakes that note what they are asked for, and each test
 * supplies its own answer to a request for speech. What counts is which requests were made, what
 * was heard, which result came out and whether the dialog is still open.
 */
import { ApplicationRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NEVER, type Observable, of, throwError } from 'rxjs';
import { PanelNameService } from '../../core/boards/panel-name.service';
import { provideDialogWindows } from '../../shell/dialog/provide-dialog-windows';
import { Dialogs } from '../../core/dialogs/dialogs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import type { SpokenText } from '../../core/media/sound/spoken-text';
import { AudioService } from '../../core/media/sound/audio.service';
import { TtsLimitReachedError, TtsService } from '../../core/media/sound/tts.service';
import type { TranscriptionData } from '../../model/contents/audio-content';
import { replaceMembers } from '../../testing/replace-members';
import { type SpeechDialogData, TtsDialogComponent } from './tts-dialog.component';

type Speak = (transcription: TranscriptionData) => Observable<Blob>;

async function setup(speak: Speak = ({ text }) => of(new Blob([text]))) {
  // Keeps the tests from really playing sound. Like the real one, play gives a promise.
  replaceMembers(HTMLMediaElement.prototype, { play: async () => undefined, pause: () => undefined });
  const asked: TranscriptionData[] = [];
  const heard: Blob[] = [];
  const notice = new Blob(['limit']);
  TestBed.configureTestingModule({
    providers: [
      provideDialogWindows(),
      { provide: PanelNameService, useValue: { name$: of('Küche') } },
      { provide: AudioService, useValue: { playAudioFile: async (sound: Blob) => heard.push(sound) } },
      {
        provide: TtsService,
        useValue: {
          // Notes the request before answering it, so those that fail or never end are counted
          // too.
          createTTSAudio: (transcription: TranscriptionData) => (asked.push(transcription), speak(transcription)),
          createDailyLimitAudio: () => of(notice),
          getFileName: (text: string) => `${text}.mp3`,
        },
      },
    ],
  });
  const failures: string[] = [];
  TestBed.inject(ToastService).toast$.subscribe((toast) => failures.push(toast?.summary ?? ''));
  const dialogs = TestBed.inject(Dialogs);
  const results: SpokenText[] = [];
  const settle = () => TestBed.inject(ApplicationRef).whenStable();
  // Searches the whole document, because dialog windows don't lie inside a fixture of the test.
  const button = (name: string) => [...document.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === name);
  return {
    asked,
    heard,
    notice,
    results,
    failures,
    isOpen: () => dialogs.isOpen(),
    button,
    press: async (name: string) => {
      // A missing button is passed over without an error; the expectations that follow have to
      // notice it.
      button(name)?.click();
      await settle();
    },
    write: async (text: string) => {
      const area = document.querySelector('textarea') as HTMLTextAreaElement;
      area.value = text;
      // Setting the value from code raises no event, and Angular's forms would learn nothing of
      // the new text.
      area.dispatchEvent(new Event('input'));
      await settle();
    },
    open: async (data: SpeechDialogData) => {
      dialogs
        .open<SpokenText>(async () => TtsDialogComponent, { header: 'Versprachlichung', data })
        .subscribe((result) => results.push(result));
      // The component comes from an asynchronous function, so the text field isn't there right
      // after opening.
      await vi.waitUntil(() => document.querySelector('textarea'), { timeout: 10_000 });
      await settle();
    },
  };
}

it('speaks the text in the chosen voice and gives the sound that was listened to', async () => {
  const { asked, results, press, write, open, isOpen } = await setup();
  await open({ text: 'Guten\r\nTag', voice: 'de-CH-JanNeural', speed: 1.2 });
  expect(isOpen()).toBe(true);
  await press('Vorschau');
  await press('Vorschau');
  const first = { text: 'Guten\nTag', voice: 'de-CH-JanNeural', speed: 1.2 };
  // The second preview asks for nothing, as text, voice and speed are unchanged. The Windows line
  // break has become a plain one.
  expect(asked).toEqual([first]);
  await write('Abend');
  await press('Übernehmen');
  const second = { ...first, text: 'Abend' };
  // The new text makes the old sound useless, so applying asks once more, even without a preview.
  expect(asked).toEqual([first, second]);
  expect(results).toMatchObject([
    { transcription: second, isAutomaticTransitionAudio: false, audio: { name: 'Abend.mp3', type: 'audio/mpeg' } },
  ]);
  expect(isOpen()).toBe(false);
});

it('begins with sound settings, and asks for a text', async () => {
  localStorage.setItem('ttsVoice', 'gone');
  const { asked, press, write, open, button } = await setup();
  await open({ text: '', voice: 'unknown', speed: 2 });
  expect(button('Übernehmen')?.disabled).toBe(true);
  await write('Hallo');
  await press('Übernehmen');
  // Neither the given voice nor the stored one is known, which leaves the default voice. The speed
  // of 2 is out of range and becomes 1.
  expect(asked).toEqual([{ text: 'Hallo', voice: 'de-DE-ConradNeural', speed: 1 }]);
});

it("speaks the panel's name", async () => {
  const { results, press, open } = await setup();
  await open({ text: 'Alt', panelName: { isChosen: true } });
  // The panel's name takes the place of "Alt" and can't be edited here.
  expect(document.querySelector('textarea')).toMatchObject({ disabled: true, value: 'Küche' });
  await press('Übernehmen');
  expect(results).toMatchObject([{ isAutomaticTransitionAudio: true, transcription: { text: 'Küche' } }]);
});

it("never takes the notice of the day's limit for the speech", async () => {
  const { heard, notice, results, failures, press, open, isOpen } = await setup(() => throwError(() => new TtsLimitReachedError()));
  await open({ text: 'Hallo' });
  await press('Vorschau');
  // The preview plays the notice in place of the speech.
  expect(heard).toEqual([notice]);
  await press('Übernehmen');
  // Applying gives no result and closes nothing, nor does a failure show up among the toasts.
  expect({ results, failures, isOpen: isOpen() }).toEqual({ results: [], failures: [], isOpen: true });
});

it('stays open with the text when the speech fails, and forgets it when closed meanwhile', async () => {
  let answer: Observable<Blob> = throwError(() => new Error('gone'));
  // Looks up the answer at each request, so the test can exchange it while the dialog is open.
  const { results, failures, press, open, isOpen } = await setup(() => answer);
  await open({ text: 'Hallo' });
  await press('Übernehmen');
  expect({ failures, isOpen: isOpen() }).toEqual({ failures: ['Fehler bei Versprachlichung'], isOpen: true });
  // Never answers, so that cancelling falls into the middle of a request. No result may come of
  // it.
  answer = NEVER;
  await press('Übernehmen');
  await press('Abbrechen');
  expect({ results, isOpen: isOpen() }).toEqual({ results: [], isOpen: false });
});
