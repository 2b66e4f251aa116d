import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { ProgressDialogService } from '../../core/dialogs/progress/progress-dialog.service';
import { ProgressTaskStatus } from '../../core/dialogs/progress/progress-task';
import { DialogComponent } from '../dialog/dialog.component';
import { DialogFrameComponent } from '../dialog/dialog-frame.component';
import { IconComponent } from '../icon/icon.component';

const looks = {
  [ProgressTaskStatus.Pending]: { text: 'Angehalten', icon: 'video_pause_circle', color: 'black' },
  [ProgressTaskStatus.InProgress]: { text: 'Wird ausgeführt', icon: 'progress', color: 'dadez-blue' },
  [ProgressTaskStatus.Success]: { text: 'Erfolgreich', icon: 'check', color: 'dark-green' },
  [ProgressTaskStatus.Failed]: { text: 'Fehlgeschlagen', icon: 'close', color: 'red' },
};

/** Shows what `ProgressDialogService` holds. */
@Component({
  selector: 'frontend-progress-dialog',
  imports: [Button, DialogComponent, DialogFrameComponent, IconComponent],
  templateUrl: './progress-dialog.component.html',
  styleUrl: './progress-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProgressDialogComponent {
  protected readonly service = inject(ProgressDialogService);

  protected readonly isVisible = toSignal(this.service.visible$, { requireSync: true });
  protected readonly overall = computed(() => looks[this.service.overallStatus]);
  protected readonly rows = computed(() =>
    this.service.tasks.map((task) => ({ task, look: looks[task.status], errorMessage: task.errorMessage })),
  );
  protected readonly isFinished = computed(
    () => this.service.overallStatus === ProgressTaskStatus.Success || this.service.overallStatus === ProgressTaskStatus.Failed,
  );
  protected readonly closeLabel = computed(() => {
    const { closeIn } = this.service;
    return closeIn === undefined ? 'Schließen' : `Schließen (${closeIn + 1})`;
  });
}
