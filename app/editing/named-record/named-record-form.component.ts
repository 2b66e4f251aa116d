/*
 * Edits a name and a description in a dialog and hands both to a function that the caller
 * supplies. The record's values are copied once into two local signals, which the text fields
 * change, so the caller's object stays as it was. Saving passes the signals' current values to
 * that function, and success is reported through an output.
 */
import { ChangeDetectionStrategy, Component, type OnInit, input, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { InputText } from 'primeng/inputtext';
import type { Observable } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { FormFieldComponent } from '../../staff-kit/form/form-field.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';

export interface NameAndDescription {
  name: string;
  description: string;
}

/** All that stands in a dialog for a group of something: its name and a description. */
@Component({
  selector: 'frontend-named-record-form',
  imports: [DialogFrameComponent, FormFieldComponent, FormsModule, InputText],
  template: `
    <frontend-dialog-frame withIcons [action]="save">
      <frontend-form-field [label]="label()" [error]="name().trim() ? '' : label() + ' ist erforderlich.'">
        <input pInputText autocomplete="off" [(ngModel)]="name" />
      </frontend-form-field>
      <frontend-form-field label="Beschreibung">
        <input pInputText autocomplete="off" [(ngModel)]="description" />
      </frontend-form-field>
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NamedRecordFormComponent implements OnInit {
  /** Of the name. */
  readonly label = input.required<string>();
  readonly record = input.required<NameAndDescription>();
  /**
   * Called anew for each save. Its answer's value is not used: `saved` emits without one, so
   * whoever needs the stored record has to keep it here.
   */
  readonly store = input.required<(values: NameAndDescription) => Observable<unknown>>();
  /** What people read when that fails. */
  readonly failure = input.required<string>();
  readonly saved = output<void>();

  protected readonly name = signal('');
  protected readonly description = signal('');
  /**
   * The name goes out trimmed and the description as typed: " Team A " is stored as "Team A".
   */
  protected readonly save = action(() => this.store()({ name: this.name().trim(), description: this.description() }), {
    failure: () => this.failure(),
    done: () => this.saved.emit(),
  });

  constructor() {
    // Compares untrimmed text, so a single added space already counts as a change. Typing the old
    // text again makes the form count as unchanged.
    protectChanges(() => this.name() !== this.record().name || this.description() !== this.record().description);
  }

  ngOnInit(): void {
    // Required inputs can't be read yet in the constructor, so the copying waits until here. A
    // record set later doesn't reach the fields, but it does become what changes are measured
    // against.
    this.name.set(this.record().name);
    this.description.set(this.record().description);
  }
}
