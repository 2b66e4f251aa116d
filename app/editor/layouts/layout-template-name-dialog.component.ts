/*
 * Lets somebody type a name and hands it back when the dialog closes. The field writes each input
 * into one signal; whether the name is free, the message below the field and the state of the
 * confirm button all follow from it. The button and the Enter key end in the same method, which
 * checks once more before it closes.
 */
import { ChangeDetectionStrategy, Component, type ElementRef, afterNextRender, computed, signal, viewChild } from '@angular/core';
import { InputText } from 'primeng/inputtext';
import { injectDialog } from '../../core/dialogs/dialogs';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';

export interface LayoutTemplateNames {
  /**
   * A present name that also stands in this list counts as taken.
   */
  existingNames: string[];
  /** The present name of a template that is renamed. */
  existingName?: string;
}

export interface LayoutTemplateName {
  name: string;
}

/** Asks for a name that no other template has. */
@Component({
  selector: 'frontend-layout-template-name-dialog',
  imports: [DialogFrameComponent, InputText],
  template: `
    <frontend-dialog-frame [submitOnEnter]="false" [confirmDisabled]="!name() || !isAvailable()" (confirm)="confirm()">
      <div class="form-field">
        <label for="layout-template-name">Vorlagen Name</label>
        <input
          #field
          pInputText
          id="layout-template-name"
          autocomplete="off"
          aria-describedby="layout-template-name-state"
          [value]="name()"
          (input)="name.set(field.value)"
          (keydown.enter)="$event.preventDefault(); confirm()"
        />
        <span id="layout-template-name-state" role="status" [class.taken]="!isAvailable()">
          @if (name()) {
            {{ isAvailable() ? 'Name verfügbar' : 'Name bereits vergeben' }}
          }
        </span>
      </div>
    </frontend-dialog-frame>
  `,
  styles: `
    span {
      min-height: 1lh;
      color: var(--success-dark);
    }
    .taken {
      color: var(--danger-dark);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LayoutTemplateNameDialogComponent {
  private readonly dialog = injectDialog<LayoutTemplateNames, LayoutTemplateName>('Data for Layout Template Name Dialog is missing');
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  protected readonly name = signal(this.dialog.data.existingName ?? 'Neue Vorlage');
  /**
   * Compares without regard to case: with 'Neue Vorlage' in the list, 'neue vorlage' is taken as
   * well.
   */
  protected readonly isAvailable = computed(
    () => !this.dialog.data.existingNames.some((existing) => existing.toUpperCase() === this.name().toUpperCase()),
  );

  constructor() {
    // The field can only be reached once it has been rendered. Its text is selected so that typing
    // replaces the suggested name.
    afterNextRender(() => setTimeout(() => this.field().nativeElement.select(), 10));
  }

  /** Enter in the empty field closes the dialog, and nothing gets a name. */
  protected confirm(): void {
    // Enter gets here without the button, whose disabled state can't stop it. With a taken name
    // the dialog stays open.
    if (this.isAvailable()) this.dialog.close({ name: this.name() });
  }
}
