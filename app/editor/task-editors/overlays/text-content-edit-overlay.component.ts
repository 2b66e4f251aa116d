/*
 * Lets staff change the look and size of a part's text, have it spoken, placed or removed. The
 * controls show a copy of the style that is renewed with draft().task(); their changes go into the
 * style in the record, followed by changed. The draft is only read here, so the listener to
 * changed has to report to it, or the controls keep showing the old style. The other buttons just
 * emit, and a part without a text style gets no controls.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { InputNumber } from 'primeng/inputnumber';
import { Slider } from 'primeng/slider';
import { Tooltip } from 'primeng/tooltip';
import type { TextStyleRecord } from '../../../model/mappers/records/media.record';
import type { TaskMediaRecord } from '../../../model/mappers/records/task.record';
import { OverlayBaseComponent } from '../../../shell/overlays/overlay-base.component';
import type { OverlayManager } from '../../../shell/overlays/overlay-manager';
import { TextStyleToolsComponent } from '../../../editing/simple-contents/text-style-tools.component';
import type { TaskDraft } from '../task-draft';

/** Changes how the text of a part looks. */
@Component({
  selector: 'frontend-text-content-edit-overlay',
  imports: [Button, FormsModule, InputNumber, OverlayBaseComponent, Slider, TextStyleToolsComponent, Tooltip],
  template: `
    <frontend-overlay-base isAbove [manager]="manager()">
      @if (style(); as style) {
        <div class="row">
          <frontend-text-style-tools [look]="style" (lookChange)="change($event)" />
          <p-button
            ariaLabel="Versprachlichung"
            pTooltip="Versprachlichung"
            icon="custom-icon-transcribe"
            [text]="true"
            (onClick)="openTTS.emit(contentToEdit()?.textContent?.text ?? '')"
          />
          @if (hasPlace()) {
            <p-button label="Position" [text]="true" (onClick)="editText.emit($event)" />
          }
          <p-button
            icon="custom-icon-delete"
            [ariaLabel]="removeLabel()"
            [pTooltip]="removeLabel()"
            [text]="true"
            (onClick)="remove.emit()"
          />
        </div>
        @if (hasSize()) {
          <div class="row">
            <label for="task-text-size">Größe:</label>
            <p-slider
              class="size"
              ariaLabel="Größe"
              [min]="0.1"
              [max]="3"
              [step]="0.1"
              [ngModel]="style.scale"
              (ngModelChange)="change({ scale: $event })"
            />
            <p-inputnumber
              inputId="task-text-size"
              suffix="x"
              [min]="0.1"
              [max]="3"
              locale="de-DE"
              [minFractionDigits]="1"
              [inputStyle]="{ width: '5rem' }"
              [ngModel]="style.scale"
              (ngModelChange)="$event && change({ scale: $event })"
            />
          </div>
        }
      }
    </frontend-overlay-base>
  `,
  styleUrl: '../../../editing/simple-contents/overlay-row.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextContentEditOverlayComponent {
  readonly manager = input.required<OverlayManager>();
  readonly draft = input.required<TaskDraft>();
  readonly contentToEdit = input<TaskMediaRecord>();
  /** The text has a size of its own; others are as large as their place allows. */
  readonly hasSize = input(false);
  /** It can stand above or below what belongs to it. */
  readonly hasPlace = input(true);
  /**
   * Serves both as tooltip and as name for screen readers, so it should say what the listener to
   * remove really does.
   */
  readonly removeLabel = input('Text löschen');
  readonly changed = output<void>();
  /** Somebody wants another place for the text. */
  readonly editText = output<Event>();
  /**
   * Carries the text as it is in the record at the press, or an empty string if there is none.
   */
  readonly openTTS = output<string>();
  readonly remove = output<void>();

  protected readonly style = computed(() => {
    // Read only to depend on it: the style is changed in place, and nothing else here would tell
    // of that.
    this.draft().task();
    const style = this.contentToEdit()?.textContent?.style;
    // A copy, since a computed value that stays the same object counts as unchanged and the
    // controls would not follow.
    return style && { ...style };
  });

  /**
   * Takes only the fields that differ: { scale: 1.5 } sets the size and leaves the rest of the
   * style alone. The number field sends nothing when it has been emptied, so the last size stays.
   */
  protected change(changes: Partial<TextStyleRecord>): void {
    const style = this.contentToEdit()?.textContent?.style;
    // No style is made up for a part that has none; then changed is not emitted either.
    if (!style) return;
    Object.assign(style, changes);
    this.changed.emit();
  }
}
