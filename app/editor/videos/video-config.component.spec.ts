/*
 * Checks how choosing a file for a video turns out, once for a text file and once for a video.
 * Both specs go through `choose`, which replaces the file selection, the toasts and the panel's
 * name with fakes, presses the button and gives back what those fakes and the record then hold.
 */
import { TestBed } from '@angular/core/testing';
import { PanelNameService } from '../../core/boards/panel-name.service';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { FileSelectionService } from '../../core/media/files/file-selection.service';
import { provideHttp } from '../../testing/provide-http';
import { createVideo } from '../../editing/content-kinds/video/video-kind';
import { VideoConfigComponent } from './video-config.component';

/**
 * `names` would also record a call with `undefined`, so an empty list proves that the panel's name
 * was not touched at all.
 */
async function choose(fileName: string) {
  const [toasts, names, files]: [string[], (string | undefined)[], File[]] = [[], [], []];
  const file = new File(['x'], fileName);
  TestBed.configureTestingModule({
    providers: [
      provideHttp(),
      { provide: FileSelectionService, useValue: { selectFiles: () => Promise.resolve([file]) } },
      { provide: ToastService, useValue: { error: (summary: string) => toasts.push(summary) } },
      { provide: PanelNameService, useValue: { setVideoContentName: (name?: string) => names.push(name) } },
    ],
  });
  const fixture = TestBed.createComponent(VideoConfigComponent);
  const content = createVideo('m1');
  fixture.componentRef.setInput('content', content);
  fixture.componentRef.setInput('fileName', 'alt.mp4');
  fixture.componentInstance.fileChangedEvent.subscribe((chosen) => files.push(chosen));
  fixture.detectChanges();
  const element = fixture.nativeElement as HTMLElement;
  element.querySelector<HTMLElement>('[aria-label="Datei auswählen"]')?.click();
  // The chosen file arrives through a promise. Only after it has settled does the second
  // `detectChanges` bring the new name into the input that is read below.
  await fixture.whenStable();
  fixture.detectChanges();
  return { toasts, names, files: files.length, manifestFile: content.manifestFile, shown: element.querySelector('input')?.value };
}

it('refuses a file that is no video, and keeps the one that is there', async () => {
  expect(await choose('Liste.txt')).toEqual({ toasts: ['Falscher Datentyp'], names: [], files: 0, manifestFile: 'm1', shown: 'alt.mp4' });
});

it('takes a video, after which the panel may be called', async () => {
  const taken = await choose('Ausflug.Mai.mp4');
  // Only the last extension is cut off: "Ausflug.Mai.mp4" becomes "Ausflug.Mai".
  expect(taken).toMatchObject({ toasts: [], names: ['Ausflug.Mai'], files: 1, shown: 'Ausflug.Mai.mp4' });
  expect(taken.manifestFile).toMatch(/^blob:/);
});
