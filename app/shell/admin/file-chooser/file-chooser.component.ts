import { ChangeDetectionStrategy, Component, DestroyRef, inject, input, output, signal } from '@angular/core';
import { Button } from 'primeng/button';
import { ProgressBar } from 'primeng/progressbar';
import type { Observable, Subscription } from 'rxjs';
import { type Failure, showFailure } from '../../../core/dialogs/toast/request-failure';
import { ToastService } from '../../../core/dialogs/toast/toast.service';
import { firstFileOfInput } from '../../../core/media/files/first-file-of-input';
import type { UploadProgress } from '../../../core/platform/http/upload-progress';

export interface UploadedFile {
  file: File;
  /** The "location" of the stored file; see `UploadProgress`. */
  location: string;
}

/** Takes a file from this machine, chosen or dropped, and shows how far its upload is. */
@Component({
  selector: 'frontend-file-chooser',
  imports: [Button, ProgressBar],
  templateUrl: './file-chooser.component.html',
  styleUrl: './file-chooser.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(dragover)': '$event.preventDefault()', '(drop)': 'drop($event)' },
})
export class FileChooserComponent {
  private readonly toastService = inject(ToastService);

  readonly label = input('Datei auswählen');
  /** As `AcceptAttributeFactory` writes it. */
  readonly accept = input('');
  /** Without it the file is only handed over. */
  readonly upload = input<(file: File) => Observable<UploadProgress>>();
  readonly failure = input<Failure>('Die Datei konnte nicht hochgeladen werden.');
  readonly chosen = output<File>();
  readonly uploaded = output<UploadedFile>();

  /** Of the file that is on its way. */
  protected readonly progress = signal<{ name: string; percentage: number } | undefined>(undefined);
  private running?: Subscription;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.cancel());
  }

  protected choose(chooser: HTMLInputElement): void {
    const file = firstFileOfInput(chooser);
    chooser.value = ''; // else the same file couldn't be chosen again
    if (file) this.take(file);
  }

  protected drop(event: DragEvent): void {
    // Otherwise the browser would open the file in place of the application.
    event.preventDefault();
    const file = event.dataTransfer?.files[0];
    if (file && !this.progress()) this.take(file);
  }

  protected cancel(): void {
    this.running?.unsubscribe();
    this.progress.set(undefined);
  }

  private take(file: File): void {
    this.chosen.emit(file);
    const upload = this.upload();
    if (!upload) return;
    this.progress.set({ name: file.name, percentage: 0 });
    let location = '';
    this.running = upload(file).subscribe({
      next: ({ percentage, fileId = '' }) => {
        location = fileId;
        // Reports about the answer begin at 0 again.
        this.progress.update((last) => last && { ...last, percentage: Math.max(last.percentage, percentage) });
      },
      error: (error: unknown) => {
        this.progress.set(undefined);
        showFailure(this.toastService, this.failure(), error);
      },
      complete: () => {
        this.progress.set(undefined);
        this.uploaded.emit({ file, location });
      },
    });
  }
}
