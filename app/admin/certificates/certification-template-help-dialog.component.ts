/*
 * Shows a table of the placeholders for certificate templates, each with a description and an
 * example. The template walks through one constant list, sets each name between double angle
 * brackets and tracks the rows by that name, so names have to be unique. Every example is fixed
 * text except the current date, which is worked out when the dialog is created.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import dayjs from 'dayjs';

/** Explains the places that certificates fill in. */
@Component({
  selector: 'frontend-certification-template-help-dialog',
  template: `
    <div class="table" tabindex="0" role="region" aria-label="Vorlagen Variablen">
      <table>
        <thead>
          <tr>
            <th scope="col">Variable</th>
            <th scope="col">Beschreibung</th>
            <th scope="col">Beispiel</th>
          </tr>
        </thead>
        <tbody>
          @for (variable of variables; track variable[0]) {
            <tr>
              <td>&lt;&lt;{{ variable[0] }}&gt;&gt;</td>
              <td>{{ variable[1] }}</td>
              <td>{{ variable[2] }}</td>
            </tr>
          }
        </tbody>
      </table>
    </div>
  `,
  styles: `
    .table {
      overflow: auto;
    }
    table {
      width: 100%;
      border-collapse: collapse;
    }
    :is(th, td) {
      padding: var(--space);
      border-bottom: 1px solid var(--line);
      text-align: start;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CertificationTemplateHelpDialogComponent {
  /**
   * The template reads each entry by position: name, description, example. Swapping two values
   * inside an entry would swap their columns, and the order of the entries is the order of the
   * rows. The computed date has the same form as the fixed ones, with leading zeros: 5 March 2025
   * gives 05.03.2025.
   */
  protected readonly variables = [
    ['fullName', 'Name des Teilnehmers', 'Max Mustermann'],
    ['firstName', 'Vorname des Teilnehmers', 'Max'],
    ['lastName', 'Nachname des Teilnehmers', 'Mustermann'],
    ['from', 'Frühestes Startdatum der ausgewählten Protokolle', '02.06.2025'],
    ['fromD', 'Tag des frühesten Startdatums der ausgewählten Protokolle', '02'],
    ['fromMf', 'Ausgeschriebener Monat des frühesten Startdatums der ausgewählten Protokolle', 'Juni'],
    ['to', 'Spätestes Enddatum der ausgewählten Protokolle', '06.06.2025'],
    ['toD', 'Tag des spätesten Enddatums der ausgewählten Protokolle', '06'],
    ['toMf', 'Ausgeschriebener Monat des spätesten Enddatums der ausgewählten Protokolle', 'Juni'],
    ['protocol', 'Name des Protokolls (Element wird für jedes Protokoll geklont)', 'Einweisung GaLaBau'],
    ['currentDate', 'heutiges Datum', dayjs().format('DD.MM.YYYY')],
  ] as const;
}
