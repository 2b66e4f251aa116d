/*
 * Shows the job that MediaPoolJobProgress currently holds: its current step while it runs, and its
 * failed steps afterwards. A new progress has to last a moment before it appears, and title, step
 * and failures are computed from it. An undefined currentTaskIndex separates the two views;
 * MediaPoolJobs sets it when a job ends with failures. Closing the dialog clears the shared
 * progress and does not itself cancel the job.
 */
import { ChangeDetectionStrategy, Component, computed, DOCUMENT, effect, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Dialog } from 'primeng/dialog';
import { map, of, startWith, switchMap, timer } from 'rxjs';
import { rememberFocus } from '../../core/dialogs/focus-return';
import { Presses } from '../../core/platform/browser/presses';
import { IconComponent } from '../../shell/icon/icon.component';
import { MediaPoolJobProgress, type MediaPoolProgress, MediaPoolTaskType, unmeasured } from './media-pool-progress';
import { ProgressBarComponent } from '../../staff-kit/progress-bar.component';

/** Milliseconds; most jobs are done sooner, and nothing flickers. */
const PATIENCE = 250;

/** For a job of one step, and for one of several. */
const titles: Partial<Record<MediaPoolTaskType, [one: string, several: string]>> = {
  [MediaPoolTaskType.FILE_UPLOAD]: ['Datei wird hochgeladen', 'Dateien werden hochgeladen'],
  [MediaPoolTaskType.DIRECTORY_CREATION]: ['Ordner wird erstellt', 'Ordner werden erstellt'],
  [MediaPoolTaskType.FILE_DELETION]: ['Datei wird gelöscht', 'Dateien werden gelöscht'],
  [MediaPoolTaskType.DIRECTORY_DELETION]: ['Ordner wird gelöscht', 'Ordner werden gelöscht'],
  [MediaPoolTaskType.FILE_RESTORE]: ['Datei wird wiederhergestellt', 'Dateien werden wiederhergestellt'],
  [MediaPoolTaskType.DIRECTORY_RESTORE]: ['Ordner wird wiederhergestellt', 'Ordner werden wiederhergestellt'],
};

const errorTexts: Record<number, string> = {
  404: 'Resource nicht gefunden (404)',
  403: 'Zugriff verweigert (403)',
  500: 'Serverseitiger Fehler (500)',
};

/** Shows how far a job of the media pool is, and afterwards what has failed. */
@Component({
  selector: 'frontend-media-pool-progress-dialog',
  imports: [Dialog, IconComponent, ProgressBarComponent],
  templateUrl: './media-pool-progress-dialog.component.html',
  styleUrl: './media-pool-progress-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MediaPoolProgressDialogComponent {
  private readonly mediaPoolProgressService = inject(MediaPoolJobProgress);

  /**
   * switchMap drops the running timer when another progress or none arrives, so a job that is
   * cleared after 100 milliseconds is never shown. startWith hides the former job during the wait.
   */
  protected readonly progress = toSignal(
    this.mediaPoolProgressService.currentProgress$().pipe(
      switchMap((progress) =>
        progress
          ? timer(PATIENCE).pipe(
              map(() => progress),
              startWith(undefined),
            )
          : of(undefined),
      ),
    ),
  );
  protected readonly isShown = computed(() => !!this.progress());
  protected readonly title = computed(() => titleOf(this.progress()));
  protected readonly step = computed(() => {
    const { tasks = [], currentTaskIndex: index } = this.progress() ?? {};
    // Without an index no step is under way. Index 0 of three tasks gives number 1 and count 3.
    return index === undefined ? undefined : { task: tasks[index], number: index + 1, count: tasks.length };
  });
  protected readonly failures = computed(() => {
    const { tasks = [] } = this.progress() ?? {};
    const failed = tasks.filter(({ error }) => error);
    // Without a progress both lengths are 0 and isAll is true, so it has a meaning only while a
    // job is shown.
    return { tasks: failed, isAll: failed.length === tasks.length };
  });
  protected readonly unmeasured = unmeasured;
  protected returnFocus: () => void = () => undefined;

  constructor() {
    const [document, presses] = [inject(DOCUMENT), inject(Presses)];
    effect(() => {
      // The value stays true from step to step, so the focus is remembered when the dialog appears
      // and not again while it is open.
      if (!this.isShown()) return;
      this.returnFocus = rememberFocus(document);
      presses.screenHasChanged();
    });
  }

  protected close(): void {
    // Without an argument, whatever job is shown is cleared; a job that ends passes its own
    // progress instead.
    this.mediaPoolProgressService.clearProgressData();
  }

  protected getErrorForErrorDto({ statusCode }: { statusCode?: number }): string {
    // A missing status becomes NaN, which is no key of the table, and gets the general text just
    // as 409 does.
    return errorTexts[statusCode ?? NaN] ?? 'Unbekannter Fehler';
  }
}

function titleOf(progress: MediaPoolProgress | undefined): string {
  const [first, ...others] = progress?.tasks ?? [];
  if (!first) return '';
  // Two deleted folders give "Ordner werden gelöscht". A folder together with a file, or a type
  // without titles such as copying, gets the general title.
  const isMixed = others.some(({ type }) => type !== first.type);
  return (!isMixed && titles[first.type]?.[others.length ? 1 : 0]) || 'Aktionen werden ausgeführt';
}
