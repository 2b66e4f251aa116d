/*
 * Turns the number of a remote command into its German name by way of one lookup table.
 */
import { Pipe, type PipeTransform } from '@angular/core';
import { DeviceCommandType } from '../../core/resources/administration/terminal-records';

const names: Partial<Record<number, string>> = {
  [DeviceCommandType.Reregistering]: 'Neu registrieren',
  [DeviceCommandType.OpenMaintanance]: 'Fernwartung öffnen',
  [DeviceCommandType.CloseMaintanance]: 'Fernwartung schließen',
  [DeviceCommandType.Restart]: 'Neustart',
};

/** What staff call a remote command. */
@Pipe({ name: 'commandType' })
export class CommandTypePipe implements PipeTransform {
  transform(type: number): string {
    // A number without an entry reads 'unbekannt', so the template never gets undefined.
    return names[type] ?? 'unbekannt';
  }
}
