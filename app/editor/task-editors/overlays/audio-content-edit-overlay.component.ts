/*
 * Wraps the audio settings in an overlay and feeds them from the part being edited. Changes made
 * in the settings are reported straight to the draft, while a deletion is only passed on through
 * delete, so the owner has to carry it out. Without a part, or with one that has no audioContent,
 * the overlay stays without settings.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { wordsOf } from '../../../core/media/sound/speech-renewal';
import type { TaskMediaRecord } from '../../../model/mappers/records/task.record';
import { OverlayBaseComponent } from '../../../shell/overlays/overlay-base.component';
import type { OverlayManager } from '../../../shell/overlays/overlay-manager';
import type { TaskDraft } from '../task-draft';
import { EditorAudioConfigComponent, type TakeSound } from '../../../editing/audio-config/editor-audio-config.component';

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
          [takeFile]="takeFile()"
          [textToSpeak]="textToSpeak()"
          (changedEvent)="draft().changed()"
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
  readonly takeFile = input.required<TakeSound>();
  readonly delete = output<void>();

  protected readonly textToSpeak = computed(() => {
    // The comma reads task() only to depend on it and then yields the part. Records are changed in
    // place, so contentToEdit() alone would not tell that something in the part is different.
    const part = (this.draft().task(), this.contentToEdit());
    return part && wordsOf(this.draft().soundInPlace(part));
  });
  /**
   * Depends on task() for the same reason, so a sound that is set or taken away later shows up
   * here.
   */
  protected readonly audio = computed(() => (this.draft().task(), this.contentToEdit()?.audioContent));
}
