/*
 * Edits the name in a text field that is bound both ways to the parent's value. Soon after
 * creation the field takes the focus, and its focus handler selects the whole text, so that typing
 * replaces the suggested name.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, type ElementRef, inject, model, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { InputText } from 'primeng/inputtext';

/** Milliseconds: by then a dialog stands still. */
const FOCUS_AFTER = 500;

/** What a set is called. */
@Component({
  selector: 'widget-image-set-common-settings-editor',
  imports: [FormsModule, InputText],
  template: `
    <label for="image-set-name">Anzeigename</label>
    <input #field pInputText id="image-set-name" autocomplete="off" [(ngModel)]="name" (focus)="field.select()" />
  `,
  host: { class: 'form-field' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImageSetCommonSettingsEditorComponent {
  readonly name = model.required<string>();

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  constructor() {
    const timer = setTimeout(() => this.field().nativeElement.focus(), FOCUS_AFTER);
    // The field can be gone before the 500 ms are over, for instance when the dialog moves on to
    // the pictures.
    inject(DestroyRef).onDestroy(() => clearTimeout(timer));
  }
}
