/*
 * Turns a protocol's status into display text, or an empty string where statusText gives none.
 */
import { Pipe, type PipeTransform } from '@angular/core';
import { statusText } from '../../page/protocols/protocol-texts';

@Pipe({ name: 'panelLogStatus' })
export class PanelLogStatusPipe implements PipeTransform {
  transform(status: string): string {
    return statusText(status) ?? '';
  }
}
