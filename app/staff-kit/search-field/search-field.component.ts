import { ChangeDetectionStrategy, Component, input, model, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';

/** The field of a toolbar in which people search. It takes the room that is left. */
@Component({
  selector: 'frontend-search-field',
  imports: [Button, FormsModule, InputText],
  template: `
    <!-- No input of the type "search": browsers tell of it in an event of that name, too. -->
    <form role="search" (ngSubmit)="search.emit(searchTerm())">
      <input
        pInputText
        name="searchTerm"
        enterkeyhint="search"
        autocomplete="off"
        [attr.aria-label]="label()"
        [placeholder]="placeholder() || label()"
        [(ngModel)]="searchTerm"
      />
      <p-button type="submit" icon="custom-icon-search" ariaLabel="Suchen" [text]="true" />
    </form>
  `,
  styles: `
    :host {
      flex: 1 1 11rem;
      max-width: 26rem;
      margin-left: auto;
    }
    form {
      display: flex;
      position: relative;
    }
    input {
      width: 100%;
      padding-right: var(--target);
      text-overflow: ellipsis;
    }
    p-button {
      position: absolute;
      right: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SearchFieldComponent {
  /** What can be searched for. */
  readonly label = input.required<string>();
  /** Absent: the label. */
  readonly placeholder = input('');
  readonly searchTerm = model('');
  /** The text as typed; an empty one leaves the search. */
  readonly search = output<string>();
}
