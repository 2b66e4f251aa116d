/*
 * Turns what is typed into one field into a list of distinct addresses, held in the two-way
 * `addresses` model. A comma, leaving the field and Enter all end in `add`, which splits the text,
 * empties the field and appends what is new, while the list below removes by value.
 */
import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { InputText } from 'primeng/inputtext';

/** Collects addresses. One counts when a comma follows it, or when somebody leaves the field. */
@Component({
  selector: 'frontend-address-list',
  imports: [InputText],
  template: `
    <input
      #field
      pInputText
      autocomplete="off"
      inputmode="url"
      placeholder="https://www.beispiel.de, https://www.beispiel.org"
      spellcheck="false"
      [id]="inputId()"
      (blur)="add(field)"
      (input)="field.value.includes(',') && add(field)"
      (keydown.enter)="take($event, field)"
    />
    <ul aria-label="Erlaubte Adressen">
      @for (address of addresses(); track address) {
        <li>
          <span>{{ address }}</span>
          <button type="button" [attr.aria-label]="address + ' entfernen'" (click)="remove(address)">
            <span aria-hidden="true" class="custom-icon-close"></span>
          </button>
        </li>
      }
    </ul>
  `,
  styleUrl: './address-list.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AddressListComponent {
  readonly addresses = model.required<readonly string[]>();
  readonly inputId = input.required<string>();

  protected add(field: HTMLInputElement): void {
    const added = field.value
      .split(',')
      .map((address) => address.trim())
      .filter((address) => !!address);
    // Emptied even when only commas or blanks were typed; the model is then left untouched.
    field.value = '';
    // The Set keeps the first occurrence: `a, b` plus `b, c` gives `a, b, c`. The template tracks
    // entries by the address, and `remove` filters by it, so both rely on there being no
    // duplicates.
    if (added.length) this.addresses.update((addresses) => [...new Set([...addresses, ...added])]);
  }

  /** Enter in an empty field is for the dialog. */
  protected take(event: Event, field: HTMLInputElement): void {
    if (!field.value.trim()) return;
    event.preventDefault();
    this.add(field);
  }

  protected remove(address: string): void {
    this.addresses.update((addresses) => addresses.filter((other) => other !== address));
  }
}
