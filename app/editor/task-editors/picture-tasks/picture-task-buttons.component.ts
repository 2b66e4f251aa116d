/*
 * Offers the buttons below a picture task, whose own sound, picture and text are handled like
 * those of any part: draft().content goes to the tools as the part. Which buttons appear follows
 * from a copy of the task. Something can be added onto the picture only once there is one; until
 * then the button for the picture takes that place.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { Button } from 'primeng/button';
import type { TaskPartToolsComponent } from '../parts/task-part-tools.component';

/** Below a picture task: what it still lacks, and what can be put onto its picture. */
@Component({
  selector: 'frontend-picture-task-buttons',
  imports: [Button],
  template: `
    @let task = part();
    <p-button
      icon="custom-icon-audio"
      severity="secondary"
      [outlined]="true"
      [label]="task.audioContent ? 'Audio' : 'Audio hinzufügen'"
      (onClick)="task.audioContent ? tools().editAudio($event, tools().draft().content) : tools().addAudio($event, tools().draft().content)"
    />
    @if (task.pictureContent) {
      <p-button icon="custom-icon-add" severity="secondary" [outlined]="true" [label]="addLabel()" (onClick)="add.emit()" />
    } @else {
      <p-button
        icon="custom-icon-picture"
        severity="secondary"
        [outlined]="true"
        label="Bild hinzufügen"
        (onClick)="tools().addPicture($event, tools().draft().content)"
      />
    }
    @if (!task.textContent?.text) {
      <p-button
        icon="custom-icon-text"
        severity="secondary"
        [outlined]="true"
        label="Aufgabenstellung hinzufügen"
        (onClick)="tools().addText(tools().draft().content)"
      />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PictureTaskButtonsComponent {
  readonly tools = input.required<TaskPartToolsComponent>();
  readonly addLabel = input.required<string>();
  /**
   * Emitted only while the task has a picture. What is added is up to the owner, who also names it
   * in addLabel.
   */
  readonly add = output<void>();

  /**
   * A new object with each change of the draft, so the labels and buttons follow even when the
   * task was changed in place. The presses use draft().content instead, since the tools must get
   * the record itself and not this copy.
   */
  protected readonly part = computed(() => ({ ...this.tools().draft().task() }));
}
