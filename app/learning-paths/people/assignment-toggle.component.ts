import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IconComponent } from '../../shell/icon/icon.component';

/** Shows whether somebody or a group is entrusted to the staff member; a touch changes it. */
@Component({
  selector: 'learningpath-assignment-toggle',
  imports: [IconComponent],
  template: `
    <button
      type="button"
      [attr.aria-label]="name() + ' zugewiesen'"
      [attr.aria-pressed]="isAssigned()"
      [title]="isAssigned() ? 'Zugewiesen' : 'Nicht zugewiesen'"
      (click)="toggle.emit()"
    >
      <frontend-icon [name]="isAssigned() ? 'check_circle' : 'close'" [color]="isAssigned() ? 'dark-green' : 'red'" />
    </button>
  `,
  styles: `
    button {
      display: grid;
      place-items: center;
      width: var(--target);
      height: 2.5rem;
      border: 0;
      background: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  // It stands in entries and rows that can be chosen themselves.
  host: {
    '(click)': '$event.stopPropagation()',
    '(keydown.enter)': '$event.stopPropagation()',
    '(keydown.space)': '$event.stopPropagation()',
  },
})
export class AssignmentToggleComponent {
  /** Of the person or group. */
  readonly name = input.required<string>();
  readonly isAssigned = input.required<boolean>();
  readonly toggle = output<void>();
}
