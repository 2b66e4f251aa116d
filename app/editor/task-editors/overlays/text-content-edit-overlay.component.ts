import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { ColorPicker } from 'primeng/colorpicker';
import { Select } from 'primeng/select';
import { Tooltip } from 'primeng/tooltip';
import type { TextStyleRecord } from '../../../model/mappers/records/media.record';
import type { TaskMediaRecord } from '../../../model/mappers/records/task.record';
import { FontFamilies } from '../../../model/options/font-families';
import { OverlayBaseComponent } from '../../../shell/overlays/overlay-base.component';
import type { OverlayManager } from '../../../shell/overlays/overlay-manager';
import type { TaskDraft } from '../task-draft';

/** Changes how the text of a part looks. */
@Component({
  selector: 'frontend-text-content-edit-overlay',
  imports: [Button, ColorPicker, FormsModule, OverlayBaseComponent, Select, Tooltip],
  template: `
    <frontend-overlay-base [manager]="manager()">
      @if (style(); as style) {
        <div class="row">
          @for (format of formats; track format.key) {
            <p-button
              severity="secondary"
              [ariaLabel]="format.tooltip"
              [pTooltip]="format.tooltip"
              [label]="format.label"
              [outlined]="!style[format.key]"
              [attr.aria-pressed]="style[format.key]"
              (onClick)="toggle(format.key)"
            />
          }
          <p-colorpicker appendTo="body" aria-label="Textfarbe" [ngModel]="style.color" (ngModelChange)="change({ color: $event })" />
          <p-select
            appendTo="body"
            ariaLabel="Schriftart"
            optionLabel="description"
            optionValue="value"
            [options]="fontFamilies"
            [ngModel]="style.fontFamily"
            (ngModelChange)="change({ fontFamily: $event })"
          >
            <ng-template #item let-font>
              <span [style.font-family]="font.value">{{ font.description }}</span>
            </ng-template>
          </p-select>
          <p-button
            ariaLabel="Versprachlichung"
            pTooltip="Versprachlichung"
            icon="custom-icon-transcribe"
            [text]="true"
            (onClick)="openTTS.emit(contentToEdit()?.textContent?.text ?? '')"
          />
          <p-button label="Position" [text]="true" (onClick)="editText.emit($event)" />
          <p-button ariaLabel="Text löschen" pTooltip="Text löschen" icon="custom-icon-delete" [text]="true" (onClick)="remove.emit()" />
        </div>
      }
    </frontend-overlay-base>
  `,
  styleUrl: './overlay-row.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextContentEditOverlayComponent {
  readonly manager = input.required<OverlayManager>();
  readonly draft = input.required<TaskDraft>();
  readonly contentToEdit = input<TaskMediaRecord>();
  readonly changed = output<void>();
  /** Somebody wants another place for the text. */
  readonly editText = output<Event>();
  readonly openTTS = output<string>();
  readonly remove = output<void>();

  protected readonly fontFamilies = FontFamilies;
  protected readonly formats = [
    { key: 'bold', label: 'F', tooltip: 'Fettgedruckt' },
    { key: 'italic', label: 'K', tooltip: 'Kursiv' },
    { key: 'underline', label: 'U', tooltip: 'Unterstrichen' },
  ] as const;
  protected readonly style = computed(() => {
    this.draft().task();
    const style = this.contentToEdit()?.textContent?.style;
    return style && { ...style };
  });

  protected toggle(format: 'bold' | 'italic' | 'underline'): void {
    this.change({ [format]: !this.style()?.[format] });
  }

  protected change(changes: Partial<TextStyleRecord>): void {
    const style = this.contentToEdit()?.textContent?.style;
    if (!style) return;
    Object.assign(style, changes);
    this.changed.emit();
  }
}
