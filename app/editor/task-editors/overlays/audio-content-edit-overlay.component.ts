import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import type { TaskMediaRecord } from '../../../model/mappers/records/task.record';
import { OverlayBaseComponent } from '../../../shell/overlays/overlay-base.component';
import type { OverlayManager } from '../../../shell/overlays/overlay-manager';
import type { TaskDraft } from '../task-draft';
import { EditorAudioConfigComponent } from '../../../editing/audio-config/editor-audio-config.component';

/** Changes the sound of a part of a task. */
@Component({
  selector: 'frontend-audio-content-edit-overlay',
  imports: [EditorAudioConfigComponent, OverlayBaseComponent],
  template: `
    <frontend-overlay-base [manager]="manager()">
      @if (audio(); as audio) {
        <frontend-editor-audio-config
          [content]="audio"
          [cellIndex]="cellIndex()"
          [fileName]="fileName()"
          [forwardDeletion]="true"
          (changedEvent)="draft().changed()"
          (fileChangedEvent)="fileChange.emit($event)"
          (forwardedDeletion)="delete.emit()"
        />
      }
    </frontend-overlay-base>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AudioContentEditOverlayComponent {
  readonly manager = input.required<OverlayManager>();
  readonly draft = input.required<TaskDraft>();
  readonly contentToEdit = input<TaskMediaRecord>();
  readonly cellIndex = input(0);
  readonly fileName = input('');
  readonly delete = output<void>();
  readonly fileChange = output<File>();

  protected readonly audio = computed(() => (this.draft().task(), this.contentToEdit()?.audioContent));
}
