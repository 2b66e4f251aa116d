/*
 * Edits a track size by a number field and a list of units, and keeps no state of its own. Each
 * change goes out as a copy of the current size with one part replaced, and the display follows
 * the size that the parent hands in. When the number field loses the focus, it is set back to the
 * value of that size, whatever was left in it.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { InputText } from 'primeng/inputtext';
import { type GridTrackSize, GridTrackSizeUnits } from '../../model/board/grid-track-size';

/** Changes the size of one row or column. */
@Component({
  selector: 'frontend-grid-number-type-selector',
  imports: [InputText],
  template: `
    <input
      #number
      pInputText
      type="number"
      step="any"
      [attr.aria-label]="label()"
      [value]="data().value"
      (input)="setValue(number)"
      (blur)="number.value = data().value + ''"
    />
    <select #unit [attr.aria-label]="label() + ', Einheit'" (change)="dataChange.emit(data().copyWithUnit(unit.value))">
      @for (option of units; track option) {
        <option [selected]="option === data().unit">{{ option }}</option>
      }
    </select>
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: center;
      gap: var(--space-half);
    }
    input,
    select {
      height: 2.25rem;
      padding: 0 var(--space-half);
      border: 1px solid var(--outline);
      border-radius: var(--radius);
      background: var(--surface);
    }
    input {
      /* Three digits. */
      width: calc(3ch + 2 * var(--space));
      appearance: textfield;
      text-align: center;
    }
    input::-webkit-inner-spin-button {
      display: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GridTrackSelectorComponent {
  readonly data = input.required<GridTrackSize>();
  /** For screen readers. */
  readonly label = input('Größe');
  readonly dataChange = output<GridTrackSize>();

  protected readonly units = GridTrackSizeUnits;

  /** An emptied field says nothing yet: the size stays as it was. */
  protected setValue({ valueAsNumber }: HTMLInputElement): void {
    // An empty field has NaN as its number, which would end up in the track list. The test is for
    // NaN and not for truth, so a typed 0 gets through.
    if (!Number.isNaN(valueAsNumber)) this.dataChange.emit(this.data().copyWithValue(valueAsNumber));
  }
}
