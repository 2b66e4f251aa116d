/*
 * Runs the trim dialog through one failed cut and one that succeeds, in the real dialog windows.
 * The editor is replaced by a button that reports a fixed selection, and the trim service by a
 * list of prepared answers. The test works through the page's buttons, found by their text, and
 * collects toasts and results in arrays.
 */
import { Component, input, output } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { type Observable, of, throwError } from 'rxjs';
import { Dialogs } from '../../core/dialogs/dialogs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { provideDialogWindows } from '../../shell/dialog/provide-dialog-windows';
import { AudioTrimDialogComponent, type TrimDialogResult } from './audio-trim-dialog.component';
import { AudioTrimEditorComponent } from './audio-trim-editor.component';
import { AudioTrimService } from './audio-trim.service';
import { type TrimSelection, selectRange } from './trim-selection';

/** The real one needs a browser that decodes sounds. */
@Component({
  selector: 'frontend-audio-trim-editor',
  template: `<button (click)="selectionChanged.emit(range)">Kürzen</button>`,
})
class EditorStubComponent {
  readonly audio = input<Blob>();
  readonly selectionChanged = output<TrimSelection>();
  /**
   * One second out of three: it has to count as a change, or the confirm button would stay
   * disabled.
   */
  protected readonly range = selectRange(3000, 1000, 2000);
}

it('keeps the sound open when the cut fails, and gives what was cut', async () => {
  // Taken from the front, one for each cut: the first attempt fails, the second delivers the file.
  const answers: Observable<File>[] = [throwError(() => new Error('gone')), of(new File(['cut'], 'Gruß.mp3'))];
  TestBed.configureTestingModule({
    providers: [provideDialogWindows(), provideRouter([]), { provide: AudioTrimService, useValue: { trim: () => answers.shift() } }],
  });
  TestBed.overrideComponent(AudioTrimDialogComponent, {
    remove: { imports: [AudioTrimEditorComponent] },
    add: { imports: [EditorStubComponent] },
  });
  const failures: (string | undefined)[] = [];
  TestBed.inject(ToastService).toast$.subscribe((toast) => failures.push(toast?.summary));
  const results: TrimDialogResult[] = [];
  TestBed.inject(Dialogs)
    .open<TrimDialogResult>(async () => AudioTrimDialogComponent, {
      header: 'Audio schneiden',
      data: { audio: new Blob(['sound']), fileName: 'Gruß.webm' },
    })
    .subscribe((result) => results.push(result));
  // Waits until the button is there and can be clicked, since windows and their contents appear
  // with a delay.
  const enabled = (name: string) =>
    vi.waitUntil(() => [...document.querySelectorAll('button')].find((b) => b.textContent.trim() === name && !b.disabled), {
      timeout: 10_000,
    });

  const shorten = await enabled('Kürzen');
  // Nothing has been selected yet, so there is nothing to confirm.
  expect([...document.querySelectorAll('button')].find((b) => b.textContent.trim() === 'Schnitt übernehmen')?.disabled).toBe(true);
  shorten.click();
  (await enabled('Schnitt übernehmen')).click();
  expect(failures).toEqual(['Audio schneiden']);
  // That the button can be clicked again shows that the failure has left the dialog and its
  // selection in place.
  (await enabled('Schnitt übernehmen')).click();
  await vi.waitUntil(() => results.length);
  // The name is that of the service's file, not the `Gruß.webm` the dialog was opened with.
  expect(results[0].trimmedAudio.name).toBe('Gruß.mp3');
});
