/*
 * Offers the image sets in a list and, beside it, a button for a new one. It holds no state: a
 * choice and the wish for a new set go out as events, and what is shown follows the inputs that
 * the parent sets. The list opens in the body, so that a surrounding dialog can't cut it off.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { Select } from 'primeng/select';
import type { ImageSetOption } from '../../image-sets/image-set';

/** Which pictures a widget shows, and a way to make new ones. */
@Component({
  selector: 'widget-image-set-selector',
  imports: [Button, FormsModule, Select],
  template: `
    <label for="image-set">Piktogrammset</label>
    <div class="line">
      <p-select
        appendTo="body"
        inputId="image-set"
        ariaLabel="Piktogrammset"
        optionLabel="description"
        [fluid]="true"
        [options]="options()"
        [disabled]="options().length === 1"
        [ngModel]="selectedSet()"
        (ngModelChange)="selectedSetChange.emit($event)"
      />
      <p-button
        icon="custom-icon-add"
        ariaLabel="Neues Piktogrammset erstellen"
        [outlined]="true"
        [loading]="isCreating()"
        (onClick)="createNewSet.emit()"
      />
    </div>
  `,
  styles: `
    .line {
      display: flex;
      gap: var(--space);
    }
    p-select {
      flex: 1;
      min-width: 0;
    }
  `,
  host: { class: 'form-field' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImageSetSelectorComponent {
  /**
   * With a single option the list is disabled, as there is nothing to choose.
   */
  readonly options = input.required<ImageSetOption[]>();
  readonly selectedSet = input.required<ImageSetOption>();
  /** A new set is on its way. */
  readonly isCreating = input(false);
  readonly selectedSetChange = output<ImageSetOption>();
  /**
   * Carries no data. While isCreating is set the button shows that it is loading, which also keeps
   * it from being pressed again.
   */
  readonly createNewSet = output<void>();
}
