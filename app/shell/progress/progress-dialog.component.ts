import { ChangeDetectionStrategy, Component, type Signal, computed, inject, linkedSignal } from '@angular/core';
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
  protected readonly message = this.untilClosed(() => this.service.message);
  protected readonly overall = this.untilClosed(() => looks[this.service.overallStatus]);
  protected readonly rows = this.untilClosed(() =>
    this.service.tasks.map((task) => ({ task, look: looks[task.status], errorMessage: task.errorMessage })),
  );
  protected readonly isFinished = computed(
    () => this.service.overallStatus === ProgressTaskStatus.Success || this.service.overallStatus === ProgressTaskStatus.Failed,
  );
  protected readonly closeLabel = computed(() => {
    const { closeIn } = this.service;
    return closeIn === undefined ? 'Schließen' : `Schließen (${closeIn + 1})`;
  });

  /** While the dialog closes it says what it said last: the service holds nothing any more, as if all had been halted. */
  private untilClosed<Value>(read: () => Value): Signal<Value> {
    return linkedSignal<Value | undefined, Value>({
      source: () => (this.isVisible() ? read() : undefined),
      computation: (now, previous) => now ?? previous?.value ?? read(),
    });
  }
}
