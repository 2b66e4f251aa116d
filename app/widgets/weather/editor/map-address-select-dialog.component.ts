/*
 * Lists the addresses that the opener hands over and closes with the one that is picked. Nothing
 * is selected at first, so a pick of any entry, even the first, is a change and closes the dialog.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Listbox } from 'primeng/listbox';
import { injectDialog } from '../../../core/dialogs/dialogs';
import type { FoundAddress } from './address.service';

/** Which of several places was meant. */
@Component({
  selector: 'widget-map-address-select-dialog',
  imports: [FormsModule, Listbox],
  template: `
    <p-listbox
      ariaLabel="Gefundene Orte"
      optionLabel="formatted"
      scrollHeight="50vh"
      [options]="dialog.data.addresses"
      [ngModel]="undefined"
      (onChange)="dialog.close({ address: $event.value })"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MapAddressSelectDialogComponent {
  /**
   * The first type is what the opener has to hand over, the second what closing passes back.
   */
  protected readonly dialog = injectDialog<{ addresses: FoundAddress[] }, { address: FoundAddress }>(
    'Data for MapAddressSelectDialog missing',
  );
}
