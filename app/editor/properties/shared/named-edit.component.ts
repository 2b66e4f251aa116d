import { ChangeDetectionStrategy, Component, booleanAttribute, input, output } from '@angular/core';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Tooltip } from 'primeng/tooltip';

let count = 0;

/** What something is called, and the way to change it elsewhere. What else belongs to it goes behind. */
@Component({
  selector: 'frontend-named-edit',
  imports: [Button, InputText, Tooltip],
  template: `
    <label [for]="id">{{ label() }}</label>
    <input #field pInputText [id]="id" [readonly]="!writable()" [value]="name()" (change)="renamed.emit(field.value)" />
    @if (editable()) {
      <p-button
        severity="secondary"
        [ariaLabel]="buttonLabel()"
        [icon]="icon()"
        [outlined]="true"
        [disabled]="disabled()"
        [pTooltip]="buttonLabel()"
        (onClick)="edit.emit()"
      />
    }
    <ng-content />
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space);
    }
    input {
      flex: 1;
      min-width: 6rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NamedEditComponent {
  readonly label = input.required<string>();
  readonly name = input<string | null>('');
  readonly buttonLabel = input('Bearbeiten');
  readonly icon = input('custom-icon-edit');
  /** Off where there is nothing to edit it with. */
  readonly editable = input(true);
  readonly disabled = input(false);
  /** The name can be written here. */
  readonly writable = input(false, { transform: booleanAttribute });
  readonly edit = output<void>();
  readonly renamed = output<string>();

  protected readonly id = `named-edit-${count++}`;
}
