/*
 * Runs the dialog for a panel's background sound inside a small host, with stubbed services that
 * answer at once, and checks what reaches the background audio service. A single test opens the
 * same dialog four times, and its rounds build on each other: the plain object standing in for the
 * service keeps what an earlier round confirmed.
 */
import { Component, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { FileInfoService } from '../../core/media/files/file-info.service';
import { AudioService } from '../../core/media/sound/audio.service';
import { BackgroundAudioService, type BackgroundAudioUpdate } from '../../core/media/sound/background-audio.service';
import { StandaloneContentService } from '../../core/media/sound/standalone-content.service';
import { NewMediaService } from '../../editing/media/new-media.service';
import { provideDialogWindows } from '../../shell/dialog/provide-dialog-windows';
import { BackgroundAudioDialogComponent } from './background-audio-dialog.component';

@Component({ imports: [BackgroundAudioDialogComponent], template: '<frontend-panel-settings-background-audio-dialog />' })
class HostComponent {
  readonly dialog = viewChild.required(BackgroundAudioDialogComponent);
}

const stored = { file: 'sea', volume: 0.5, startsAt: 0 };

async function setup() {
  // Starts without any keys, so that a test sees exactly which fields the dialog writes.
  const backgroundAudio: { updateInfo?: BackgroundAudioUpdate; loopEnabled?: boolean } = {};
  const chosen = new File(['x'], 'Wind.mp3');
  TestBed.configureTestingModule({
    providers: [
      provideDialogWindows(),
      { provide: BackgroundAudioService, useValue: backgroundAudio },
      { provide: StandaloneContentService, useValue: { getAudioContent: (id: number) => of({ id, content: stored }) } },
      { provide: FileInfoService, useValue: { getAudioInfoForFile: () => of({ fileName: 'Meer', fileExtension: 'mp3' }) } },
      { provide: NewMediaService, useValue: { getSound: () => of({ file: chosen }) } },
      { provide: AudioService, useValue: { stopAudio: async () => undefined, adjustFadingVolume: () => undefined } },
    ],
  });
  const fixture = TestBed.createComponent(HostComponent);
  fixture.autoDetectChanges();
  const settle = async () => {
    await fixture.whenStable();
    fixture.detectChanges();
  };
  const press = async (label: string) => {
    const buttons = [...document.querySelectorAll<HTMLElement>('.dialog-window button')];
    // Matches the visible text or the aria label, since a button may show only an icon. Without a
    // match the call throws, and the test ends there.
    buttons.find((button) => [button.textContent.trim(), button.ariaLabel].includes(label))!.click();
    await settle();
    await settle();
  };
  // Looked up anew on each call, so it reads the input of the window that is open now.
  const name = () => document.querySelector<HTMLInputElement>('#background-audio-file')!.value;
  const open = async () => {
    fixture.componentInstance.dialog().open(5, true);
    await settle();
  };
  return { backgroundAudio, chosen, open, press, name };
}

it('keeps a new background sound until it is saved, and withdraws only what is cancelled', async () => {
  const { backgroundAudio, chosen, open, press, name } = await setup();
  await open();
  expect(name()).toBe('Meer.mp3');
  await press('Datei auswählen');
  await press('Abbrechen');
  // Cancelling writes nothing at all, not even the loop setting.
  expect(backgroundAudio).toEqual({});

  await open();
  expect(name()).toBe('Meer.mp3');
  await press('Datei auswählen');
  await press('Übernehmen');
  // The new sound takes over volume 0.5 and start 0 from the stored one.
  const confirmed = { file: chosen, newContent: { ...stored, file: '' }, oldContent: stored, oldContentId: 5 };
  expect(backgroundAudio).toEqual({ updateInfo: confirmed, loopEnabled: true });

  await open();
  // The name comes from the update confirmed in the last round, although the stub still answers
  // with "Meer".
  expect(name()).toBe('Wind.mp3');
  await press('Audio löschen');
  expect(name()).toBe('');
  await press('Abbrechen');
  expect(backgroundAudio.updateInfo).toEqual(confirmed);

  await open();
  await press('Audio löschen');
  await press('Übernehmen');
  // toEqual passes over undefined properties, so a removal may carry file and newContent as
  // undefined.
  expect(backgroundAudio.updateInfo).toEqual({ oldContent: stored, oldContentId: 5 });
});
