/*
 * Lets staff type a name for a colour template and closes with that name, or with no result when
 * Enter is pressed in an empty field. The typed text lives in one signal, from which the hint, its
 * colour and the state of the confirm button follow at each keystroke. The caller supplies the
 * templates to compare with and does the saving itself.
 */
import { ChangeDetectionStrategy, Component, type ElementRef, afterNextRender, computed, signal, viewChild } from '@angular/core';
import { InputText } from 'primeng/inputtext';
import { injectDialog } from '../../core/dialogs/dialogs';
import type { ColorConfig } from '../../model/board/color-config';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';

export interface TemplateNameData {
  /**
   * Every template in this list blocks its name, including the one that is being renamed if the
   * caller leaves it in.
   */
  existingTemplates: readonly ColorConfig[];
  /** The name to change; absent for a new template. */
  existingName?: string;
}

/** Asks for a name that no other colour template has. */
@Component({
  selector: 'frontend-panel-color-template-name-dialog',
  imports: [DialogFrameComponent, InputText],
  template: `
    <frontend-dialog-frame [confirmDisabled]="!name() || isTaken()" (confirm)="dialog.close({ name: name() })">
      <div class="form-field">
        <label for="template-name">Vorlagen Name</label>
        <input
          #field
          pInputText
          id="template-name"
          size="10"
          autocomplete="off"
          aria-describedby="template-name-hint"
          [value]="name()"
          (input)="name.set(field.value)"
          (keydown.enter)="closeWithoutName($event)"
        />
        <p id="template-name-hint" role="status" [class.taken]="isTaken()" [style.visibility]="name() ? null : 'hidden'">
          {{ isTaken() ? 'Name bereits vergeben' : 'Name verfügbar' }}
        </p>
      </div>
    </frontend-dialog-frame>
  `,
  styles: `
    p {
      color: var(--success-dark);
    }
    .taken {
      color: var(--danger-dark);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PanelColorTemplateNameDialogComponent {
  protected readonly dialog = injectDialog<TemplateNameData, { name: string }>('Data for Panel Color Template Name Dialog is missing');
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  /**
   * Only a missing name leads to the suggestion; an empty one would be kept as it is.
   */
  protected readonly name = signal(this.dialog.data.existingName ?? 'Neue Vorlage');
  /**
   * Upper and lower case count as the same, so "neue vorlage" is taken once "Neue Vorlage" exists.
   * Spaces do count, since nothing is trimmed.
   */
  protected readonly isTaken = computed(() => {
    const name = this.name().toUpperCase();
    return this.dialog.data.existingTemplates.some((template) => template.name.toUpperCase() === name);
  });

  constructor() {
    // The window takes the focus for itself when it appears.
    afterNextRender(() => setTimeout(() => this.field().nativeElement.select(), 10));
  }

  /**
   * Acts only on an empty field, where the confirm button is disabled. With a name in it, the key
   * press is left to run its usual course, even if the name is taken.
   */
  protected closeWithoutName(event: Event): void {
    if (this.name()) return;
    event.preventDefault();
    this.dialog.close();
  }
}
