/*
 * Splits a list of mail recipients into two switches and a row of address fields, and joins them
 * again after each change. The placeholders for participant and staff stand in the same list as
 * the addresses: they are taken out into the switches at the start and added back when the list is
 * reported. Addresses that look invalid are marked in the form but reported like the others, so
 * whoever uses the list can't take them for checked.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Injector,
  type OnInit,
  afterNextRender,
  inject,
  model,
  signal,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { IconField } from 'primeng/iconfield';
import { InputIcon } from 'primeng/inputicon';
import { InputText } from 'primeng/inputtext';
import { SwitchRowComponent } from '../../../staff-kit/switch-row.component';
import { VerificationService } from './verification.service';

/** Stand for the participant himself and for the member of staff who looks after him. */
const [student, teacher] = ['%student%', '%teacher%'];

/** Who gets mail from an action of a learning path. */
@Component({
  selector: 'learningpath-action-recipients',
  imports: [Button, FormsModule, IconField, InputIcon, InputText, SwitchRowComponent],
  template: `
    <frontend-switch-row label="zugewiesenen Bildungsbegleiter" [checked]="toTeacher()" (checkedChange)="toTeacher.set($event); report()" />
    <frontend-switch-row label="Teilnehmer" [checked]="toStudent()" (checkedChange)="toStudent.set($event); report()" />
    <h3>Addresse</h3>
    @for (address of addresses(); track $index) {
      <p-iconfield>
        <p-inputicon [class]="address.valid ? 'custom-icon-check right' : 'custom-icon-warning doubtful'" />
        <input
          pInputText
          type="email"
          autocomplete="off"
          [fluid]="true"
          [attr.aria-label]="$index + 1 + '. Adresse'"
          [attr.aria-invalid]="!!address.emailAddress && !address.valid"
          [ngModel]="address.emailAddress"
          (ngModelChange)="changeAddress($index, $event)"
        />
      </p-iconfield>
    }
    <p-button label="Hinzufügen" icon="custom-icon-add" severity="secondary" [outlined]="true" (onClick)="addAddress()" />
    @if (!mailAdresses().length) {
      <p role="status">Bitte mindestens einen Empfänger angeben.</p>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: start;
      gap: var(--space);
    }
    h3 {
      font-size: inherit;
    }
    p-iconfield {
      width: 100%;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ActionRecipientsComponent implements OnInit {
  private readonly verificationService = inject(VerificationService);
  private readonly injector = inject(Injector);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Read once; from then on only said. */
  readonly mailAdresses = model.required<readonly string[]>();

  protected readonly toTeacher = signal(false);
  protected readonly toStudent = signal(false);
  /** Also those that are still empty. */
  protected readonly addresses = signal<readonly { emailAddress: string; valid: boolean }[]>([]);

  /**
   * Has to run before the first report, which builds the whole list from these three signals:
   * while they are still empty it would wipe out the stored recipients.
   */
  ngOnInit(): void {
    const stored = this.mailAdresses();
    this.toTeacher.set(stored.includes(teacher));
    this.toStudent.set(stored.includes(student));
    this.addresses.set(stored.filter((address) => address !== teacher && address !== student).map((address) => this.checked(address)));
  }

  protected addAddress(): void {
    // Not reported, as an empty field adds nothing to the list.
    this.addresses.update((addresses) => [...addresses, this.checked('')]);
    // The new field exists only after the next rendering. It is the last input in the host,
    // because the switches stand above the addresses and only a button follows them.
    afterNextRender(() => [...this.host.querySelectorAll('input')].at(-1)?.focus(), { injector: this.injector });
  }

  protected changeAddress(place: number, text: string): void {
    // The index tells the fields apart, not the text, so two equal addresses can be changed
    // independently. It stays valid because fields are only ever appended.
    this.addresses.update((addresses) => addresses.map((address, index) => (index === place ? this.checked(text) : address)));
    this.report();
  }

  protected report(): void {
    // An empty text becomes an empty array, which flatMap drops, while a string is kept whole. Two
    // fields of which one is empty, with the switch for staff on, give the one address followed by
    // %teacher%. The placeholders come last, whatever their order was in the stored list.
    const others = this.addresses().flatMap(({ emailAddress }) => emailAddress || []);
    this.mailAdresses.set([...others, ...(this.toTeacher() ? [teacher] : []), ...(this.toStudent() ? [student] : [])]);
  }

  /**
   * The trimmed text is what gets reported; the flag only drives the icon and aria-invalid.
   */
  private checked(text: string): { emailAddress: string; valid: boolean } {
    return { emailAddress: text.trim(), valid: this.verificationService.isValidEmailFormat(text) };
  }
}
