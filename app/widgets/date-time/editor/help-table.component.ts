/*
 * Draws a table from plain texts, with headings that stay in view while the rows scroll. Rows are
 * recognised by their first cell, so examples in later cells can change again and again while the
 * row's elements stay.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** Explains what can be written in a text. */
@Component({
  selector: 'widget-help-table',
  template: `
    <table>
      <thead>
        <tr>
          @for (column of columns(); track column) {
            <th scope="col">{{ column }}</th>
          }
        </tr>
      </thead>
      <tbody>
        @for (row of rows(); track row[0]) {
          <tr>
            @for (cell of row; track $index) {
              <td>{{ cell }}</td>
            }
          </tr>
        }
      </tbody>
    </table>
  `,
  styles: `
    :host {
      display: block;
      min-height: 0;
      overflow: auto;
    }
    table {
      width: 100%;
      min-width: 20rem;
      border-collapse: collapse;
      text-align: left;
    }
    th,
    td {
      padding: var(--space) var(--space-2);
      border-bottom: 1px solid var(--line);
    }
    th {
      position: sticky;
      top: 0;
      background: var(--surface);
    }
    td:first-child {
      font-weight: var(--font-weight-strong);
      white-space: nowrap;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HelpTableComponent {
  /**
   * Each heading is also its key in the loop, so no two may be the same.
   */
  readonly columns = input.required<readonly string[]>();
  /**
   * The first cell has to be unique among the rows; further cells follow the order of the columns.
   */
  readonly rows = input.required<readonly (readonly string[])[]>();
}
