/*
 * Lets staff place boxes for errors on a picture, remove them and give each a sound. One
 * `TaskDraft` holds the working copy of the task together with its new files. The methods here
 * change its records and then call `changed`, without which `errors` and the surface would not
 * follow. Sounds go through the part tools, for which `asPart` gives an error the type of a task
 * part.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import { locationOfNewBox } from '../../../canvas/geometry/content-fitting';
import { injectDialog } from '../../../core/dialogs/dialogs';
import type { ContentRequests } from '../../../model/editor/content-requests';
import type { BoxedAudioContentRecord } from '../../../model/mappers/records/boxed-content.record';
import type { TaskMediaRecord } from '../../../model/mappers/records/task.record';
import { ContextMenus } from '../../../staff-kit/context-menu/context-menus';
import { createError, createSpotTheErrorsTask } from '../../../editing/content-kinds/spot-the-errors/spot-the-errors-kind';
import { SpotTheErrorsService } from '../../../editing/content-kinds/spot-the-errors/spot-the-errors.service';
import { injectRemoval } from '../../../editing/simple-contents/removal';
import { PointsFieldComponent } from '../frame/points-field.component';
import { TaskEditorFrameComponent } from '../frame/task-editor-frame.component';
import { TaskPartToolsComponent } from '../parts/task-part-tools.component';
import { PictureTaskButtonsComponent } from '../picture-tasks/picture-task-buttons.component';
import { PictureTaskSurfaceComponent } from '../picture-tasks/picture-task-surface.component';
import { PlacedBoxDirective } from '../picture-tasks/placed-box.directive';
import { TaskDraft } from '../task-draft';
import type { TaskEditorData } from '../task-editors';

type Task = ContentRequests['SpotTheErrorsTaskContent'];

/** Staff mark on a picture what is wrong, and may say why. */
@Component({
  selector: 'frontend-spot-the-errors-task-editing-dialog',
  imports: [
    Button,
    PictureTaskButtonsComponent,
    PictureTaskSurfaceComponent,
    PlacedBoxDirective,
    PointsFieldComponent,
    TaskEditorFrameComponent,
    TaskPartToolsComponent,
    Tooltip,
  ],
  templateUrl: './spot-the-errors-task-editing-dialog.component.html',
  styleUrl: '../picture-tasks/boxes.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SpotTheErrorsTaskEditingDialogComponent {
  private readonly contextMenus = inject(ContextMenus);
  private readonly removal = injectRemoval();

  protected readonly draft = new TaskDraft<Task>(
    injectDialog<TaskEditorData<Task>>().data,
    createSpotTheErrorsTask,
    inject(SpotTheErrorsService),
  );
  /**
   * A new array after each change, since `addError` pushes into the same list. The errors in it
   * are the draft's own objects: boxes change them in place, and `removeError` finds them by
   * identity.
   */
  protected readonly errors = computed(() => [...this.draft.task().errors]);

  /**
   * Neither step calls `changed`, so merely opening the dialog does not count as a change. A style
   * that the task already has is kept.
   */
  constructor() {
    this.draft.content.style ??= { mainContentPosition: 'center', textContentPosition: 'top-middle' };
    // Without a picture there is nothing on which errors could lie.
    if (!this.draft.content.pictureContent) this.draft.content.errors = [];
  }

  protected addError(): void {
    const { errors } = this.draft.content;
    const error = createError();
    const location = locationOfNewBox(
      error.location,
      errors.map((other) => other.location),
    );
    // The new location replaces the one from `createError`; it was chosen with the locations of
    // the existing errors at hand.
    errors.push({ ...error, location });
    this.draft.changed();
  }

  protected removeError(error: BoxedAudioContentRecord): void {
    // The flag says whether a sound would go with the error. Nothing is changed before the
    // callback runs.
    this.removal(!!error.audioContent?.file, () => {
      // `removePart` looks up the place of the error and drops its files, but takes it only out of
      // the temporary array that `map` makes here. The content's own list is therefore filtered
      // afterwards; filtering first would make that lookup run on a list without the error.
      this.draft.removePart(asPart(error), this.draft.content.errors.map(asPart));
      this.draft.content.errors = this.draft.content.errors.filter((other) => other !== error);
      this.draft.changed();
    });
  }

  /** New errors would take over the sounds of the old ones. */
  protected removeErrors(): void {
    this.draft.content.errors = [];
    this.draft.files.answers = [];
    this.draft.changed();
  }

  protected editAudio(event: Event, error: BoxedAudioContentRecord, tools: TaskPartToolsComponent, box: HTMLElement): void {
    const part = asPart(error);
    if (error.audioContent?.file) void tools.editAudio(event, part, box);
    else tools.addAudio(event, part);
  }

  protected openMenu(event: MouseEvent, error: BoxedAudioContentRecord, tools: TaskPartToolsComponent, box: HTMLElement): void {
    // The entries hand on the event that opened the menu, not the click on the entry.
    this.contextMenus.open(event, [
      { label: 'Audio', icon: 'custom-icon-audio', command: () => this.editAudio(event, error, tools, box) },
      { label: 'Fehler löschen', icon: 'custom-icon-delete', command: () => this.removeError(error) },
    ]);
  }
}

/** An error has a sound like every other part of a task; its frame has no say in where texts stand. */
function asPart(error: BoxedAudioContentRecord): TaskMediaRecord {
  // Only the type changes. The result is the same object, so lookups by identity in the draft
  // still find it.
  return error as unknown as TaskMediaRecord;
}
