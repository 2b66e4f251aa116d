/*
 * Lets somebody type one name and closes the dialog with it exactly as typed, spaces included.
 * Each input event copies the field into the `name` signal, and from that follow both whether the
 * confirm button is enabled and what is said about taken names. The request passed in as the
 * dialog's data decides on labels, length and whether an empty name will do.
 */
import { ChangeDetectionStrategy, Component, type ElementRef, afterNextRender, computed, signal, viewChild } from '@angular/core';
import { InputText } from 'primeng/inputtext';
import { injectDialog } from '../../core/dialogs/dialogs';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import type { NameRequest } from './ask-for-name';

@Component({
  selector: 'frontend-name-dialog',
  imports: [DialogFrameComponent, InputText],
  template: `
    <frontend-dialog-frame
      [confirmLabel]="request.confirmLabel ?? 'Speichern'"
      [withIcons]="!!request.withIcons"
      [confirmDisabled]="(!name() && !request.mayBeEmpty) || isTaken()"
      (confirm)="dialog.close(name())"
    >
      <div class="form-field">
        <label for="asked-name">{{ request.label ?? 'Name' }}</label>
        <input
          #field
          pInputText
          id="asked-name"
          autocomplete="off"
          aria-describedby="asked-name-state"
          [attr.maxlength]="request.maxLength"
          [value]="name()"
          (input)="name.set(field.value)"
          (keydown.enter)="leaveEmpty($event)"
        />
        @if (request.taken) {
          <p id="asked-name-state" role="status" [class.taken]="isTaken()">
            {{ !name() ? '' : isTaken() ? 'Name bereits vergeben' : 'Name verfügbar' }}
          </p>
        }
      </div>
    </frontend-dialog-frame>
  `,
  styles: `
    p {
      min-height: 1lh;
      color: var(--success-dark);
    }
    .taken {
      color: var(--danger-dark);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NameDialogComponent {
  protected readonly dialog = injectDialog<NameRequest, string>();
  protected readonly request = this.dialog.data;
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  protected readonly name = signal(this.request.name ?? '');
  /**
   * "Liste" collides with "LISTE". Without a `taken` list no name is taken; a name being edited
   * counts as taken too if the caller leaves it in the list.
   */
  protected readonly isTaken = computed(() => !!this.request.taken?.some((taken) => taken.toUpperCase() === this.name().toUpperCase()));

  constructor() {
    // The window takes the focus for itself when it appears.
    afterNextRender(() => setTimeout(() => this.selectName(), 10));
  }

  /** Enter without a name closes the dialog of a template, and nothing gets one. */
  protected leaveEmpty(event: Event): void {
    // An empty `taken` list still counts as one here, as an empty array is truthy.
    if (this.name() || !this.request.taken) return;
    event.preventDefault();
    // Closes without a value, whereas confirming with `mayBeEmpty` hands over an empty string.
    this.dialog.close();
  }

  /** Whoever types at once gives a new name; that of a file keeps its ending. */
  private selectName(): void {
    const field = this.field().nativeElement;
    // In "plan.pdf" the last dot is at 4, so "plan" gets selected. Without a dot this is -1, and
    // for ".env" it is 0; both are selected whole.
    const ending = this.request.isFileName ? field.value.lastIndexOf('.') : -1;
    field.focus();
    field.setSelectionRange(0, ending > 0 ? ending : field.value.length);
  }
}
