import { ChangeDetectionStrategy, Component, type ElementRef, computed, inject, input, linkedSignal, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { Tooltip } from 'primeng/tooltip';
import { action } from '../../../core/dialogs/action';
import { type OpenDialog, OPEN_DIALOG } from '../../../core/dialogs/dialogs';
import { ToastService } from '../../../core/dialogs/toast/toast.service';
import { protectChanges } from '../../../core/dialogs/unsaved-changes';
import { SpeechRenewal } from '../../../core/media/sound/speech-renewal';
import { DialogFrameComponent } from '../../../shell/dialog/dialog-frame.component';
import type { TaskDraft } from '../task-draft';
import type { TaskEditorData, TaskEditorResult } from '../task-editors';
import { drawThumbnail } from '../../../editing/thumbnail';

/**
 * What the windows of all task editors share: the task as it will look, of which a thumbnail is taken, elements with the
 * attribute `settings` at the lower left, and what is still missing beside the buttons.
 */
@Component({
  selector: 'frontend-task-editor-frame',
  imports: [Button, DialogFrameComponent, FormsModule, ToggleSwitch, Tooltip],
  templateUrl: './task-editor-frame.component.html',
  styleUrl: './task-editor-frame.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TaskEditorFrameComponent {
  private readonly dialog = inject(OPEN_DIALOG) as OpenDialog<TaskEditorData, TaskEditorResult>;
  private readonly toastService = inject(ToastService);
  private readonly speechRenewal = inject(SpeechRenewal);

  readonly draft = input.required<TaskDraft>();
  /** What is missing for a valid task; nothing when it is one. */
  readonly problem = input<string>();
  /** A picture or a sound is on its way; the task can't do without it. */
  readonly isWorking = input(false);
  readonly hasPictureZoom = input(true);
  /** Last changes before the task is given back. Says false when there is still something to do. */
  readonly prepare = input<() => boolean>(() => true);

  private readonly surface = viewChild.required<ElementRef<HTMLElement>>('surface');

  /** Of this page alone; nothing: the panel's setting holds. */
  protected readonly ownPictureZoom = linkedSignal(() => this.storedPictureZoom());
  private readonly storedPictureZoom = computed(() =>
    this.hasPictureZoom() ? (this.dialog.data.enablePictureZoom ?? undefined) : undefined,
  );
  protected readonly enablePictureZoom = computed(
    () => this.ownPictureZoom() ?? this.dialog.data.panelSettings?.enableTaskPictureZoom ?? true,
  );

  protected readonly isRecorded = this.dialog.data.panelSettings?.logActivity !== false;

  protected readonly apply = action(() => this.finish(), {
    failure: 'Die Aufgabe konnte nicht übernommen werden.',
    done: (result) => result && this.dialog.close(result),
  });

  constructor() {
    protectChanges(() => this.draft().hasChanges || this.ownPictureZoom() !== this.storedPictureZoom());
  }

  private async finish(): Promise<TaskEditorResult | undefined> {
    // The text that is being written counts, too.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
    if (!this.prepare()()) return undefined;
    const { content, files, soundsInPlace } = this.draft();
    await this.speechRenewal.renew(soundsInPlace, true);
    try {
      this.draft().setThumbnail(await drawThumbnail(this.surface().nativeElement));
    } catch (error) {
      const detail = 'Aufgrund eines Fehlers konnte die Vorschau der Aufgabe nicht aktualisiert werden.';
      this.toastService.error('Screenshot fehlgeschlagen', detail, 10_000, error);
    }
    return this.hasPictureZoom() ? { content, files, enablePictureZoom: this.ownPictureZoom() } : { content, files };
  }
}
