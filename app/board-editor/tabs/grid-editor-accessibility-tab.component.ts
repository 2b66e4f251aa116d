/*
 * Shows the reading settings of the edited board and writes each change straight back to
 * GridEditorService. The controls hold no state of their own: they display the shared signal, and
 * their events go through one method that merges the changed field into the rest. There is no save
 * step here.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { SelectButton } from 'primeng/selectbutton';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { GridEditorService } from '../../core/boards/design/grid-editor.service';
import { GridAccessibilitySettings } from '../../model/board/grid-accessibility-settings';

/** How a board is read out. */
@Component({
  selector: 'frontend-grid-editor-tab-accessibility',
  imports: [FormsModule, SelectButton, ToggleSwitch],
  template: `
    <div class="field">
      <span id="reading-direction">Vorleserichtung: </span>
      <p-selectbutton
        ariaLabelledBy="reading-direction"
        optionLabel="label"
        optionValue="value"
        [allowEmpty]="false"
        [options]="directions"
        [tabindex]="-1"
        [ngModel]="settings().readingDirection"
        (ngModelChange)="change({ readingDirection: $event })"
      />
    </div>
    <label class="field" for="read-rows">
      <span>Zeileninformation vorlesen: </span>
      <p-toggleswitch
        inputId="read-rows"
        [tabindex]="-1"
        [ngModel]="settings().readRowInformation"
        (ngModelChange)="change({ readRowInformation: $event })"
      />
    </label>
    <label class="field" for="read-columns">
      <span>Spalteninformation vorlesen: </span>
      <p-toggleswitch
        inputId="read-columns"
        [tabindex]="-1"
        [ngModel]="settings().readColumnInformation"
        (ngModelChange)="change({ readColumnInformation: $event })"
      />
    </label>
  `,
  styleUrl: './tab.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GridEditorAccessibilityTabComponent {
  /**
   * The service's own signal rather than a copy, so setting it changes what the rest of the editor
   * reads.
   */
  protected readonly settings = inject(GridEditorService).accessibilitySettings;
  /**
   * The values go into the settings as they are; the labels are for display.
   */
  protected readonly directions = [
    { label: 'Zeilenweise', value: 'RowByRow' },
    { label: 'Spaltenweise', value: 'ColumnByColumn' },
  ];

  protected change(changes: Partial<GridAccessibilitySettings>): void {
    // The changes are spread last and win. With { readRowInformation: true }, the direction and
    // the column setting keep their current values.
    const { readingDirection, readRowInformation, readColumnInformation } = { ...this.settings(), ...changes };
    // A new instance, since a signal by default notifies its readers only when it gets a different
    // object.
    this.settings.set(new GridAccessibilitySettings(readingDirection, readRowInformation, readColumnInformation));
  }
}
