/*
 * Shows the form for one card and hands each change back as a new entry. It keeps no state beside
 * the cardData model: the controls read from it, and change merges what was entered into a copy,
 * which the model passes to the parent. The radio buttons show the student's own name in each
 * format, with a free text as the last choice. Judging the password is left to the parent, which
 * passes the errors in.
 */
import { ChangeDetectionStrategy, Component, computed, input, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { InputText } from 'primeng/inputtext';
import { RadioButton } from 'primeng/radiobutton';
import type { UserDetails } from '../../model/users/user-details';
import { type NameFormat, formatNameAs } from '../../model/users/user-info';
import { SwitchRowComponent } from '../../staff-kit/switch-row.component';
import { PasswordFieldComponent } from './password-field.component';

/** What is to stand on one participant's card. */
export interface StudentCardEntry {
  /**
   * The form reads it to write out the name options and never changes it.
   */
  student: UserDetails;
  /** Counts only while "custom" is chosen. */
  label: string;
  /**
   * Stays in the entry when randomPassword is turned on, although its field disappears then.
   * Turning the switch off again brings the text back.
   */
  password: string;
  randomPassword: boolean;
  /**
   * One of the formats below or "custom". It can also come from localStorage as any text, which is
   * why chosen compares it with the list.
   */
  selectedOption: string;
}

/**
 * The radio buttons appear in this order. "custom" is left out because it has a row of its own
 * with a text field, and chosen relies on its absence.
 */
const formats: NameFormat[] = [
  'firstName',
  'lastName',
  'firstName lastName',
  'lastName, firstName',
  'firstName lastNameLetter',
  'firstNameLetter lastName',
];

/** The form for one login card. */
@Component({
  selector: 'frontend-student-card-creator',
  imports: [FormsModule, InputText, PasswordFieldComponent, RadioButton, SwitchRowComponent],
  template: `
    <frontend-switch-row
      label="Zufälliges Passwort"
      [checked]="cardData().randomPassword"
      (checkedChange)="change({ randomPassword: $event })"
    />
    @if (!cardData().randomPassword) {
      <frontend-password-field [errors]="errors()" [password]="cardData().password" (passwordChange)="change({ password: $event })" />
    }
    <fieldset>
      <legend>Kartenlabel</legend>
      @for (option of nameOptions(); track option.value) {
        <label [for]="'card-label-' + $index">
          <p-radiobutton
            [inputId]="'card-label-' + $index"
            name="card-label"
            [value]="option.value"
            [ngModel]="chosen()"
            (ngModelChange)="change({ selectedOption: $event })"
          />
          {{ option.description }}
        </label>
      }
      <div class="custom">
        <p-radiobutton
          name="card-label"
          value="custom"
          ariaLabel="Benutzerdefiniert"
          [ngModel]="chosen()"
          (ngModelChange)="change({ selectedOption: $event })"
        />
        <input
          pInputText
          aria-label="Eigener Text"
          placeholder="Benutzerdefiniert"
          [ngModel]="cardData().label"
          (ngModelChange)="change({ label: $event, selectedOption: 'custom' })"
        />
      </div>
    </fieldset>
  `,
  styles: `
    fieldset {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: 0 var(--space-2);
      margin: 0;
      padding: 0;
      border: 0;
    }
    legend {
      font-weight: var(--font-weight-strong);
    }
    label,
    .custom {
      display: flex;
      align-items: center;
      gap: var(--space);
      min-height: var(--target);
    }
    .custom {
      grid-column: 1 / -1;
    }
    input {
      flex: 1;
    }
  `,
  host: { class: 'dialog-body' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StudentCardCreatorComponent {
  /**
   * The parent has to take the emitted entry back into its own list, as nothing is stored here.
   * Being required, the model can't be read before the first binding, so not in a constructor.
   */
  readonly cardData = model.required<StudentCardEntry>();
  /** What is wrong with the password. */
  readonly errors = input<readonly string[]>([]);

  /**
   * Worked out anew with each change of the entry, even while a password is typed. The template
   * tracks the options by value, so the radio buttons themselves stay in place.
   */
  protected readonly nameOptions = computed(() =>
    formats.map((value) => ({ value, description: formatNameAs(this.cardData().student, value) })),
  );
  /**
   * "custom" isn't among the formats, so find gives undefined and the fallback selects the row
   * with the text field. The same happens with a text that matches no format.
   */
  protected readonly chosen = computed(() => {
    const { selectedOption } = this.cardData();
    return formats.find((format) => format === selectedOption) ?? 'custom';
  });

  /**
   * Several fields can change in one step: typing a label also sets selectedOption to "custom", so
   * the parent gets one entry in which both agree. Fields that aren't named keep their values.
   */
  protected change(changes: Partial<StudentCardEntry>): void {
    this.cardData.update((card) => ({ ...card, ...changes }));
  }
}
