/*
 * Lists the panels handed to the dialog in a table with checkboxes, and closes with those that
 * were ticked. LinkedPanels opens it and takes the result as the panels to overwrite.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TableModule } from 'primeng/table';
import type { LinkingPanel } from '../../core/boards/panel.service';
import { injectDialog } from '../../core/dialogs/dialogs';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';

/**
 * Up to six panels stand on one page without a paginator; from the seventh on it appears.
 */
const ROWS = 6;

/** Which of the panels that link to the edited one take over its tile. */
@Component({
  selector: 'frontend-linked-panel-dialog',
  imports: [DialogFrameComponent, FormsModule, TableModule],
  template: `
    <frontend-dialog-frame confirmLabel="Speichern" (confirm)="dialog.close(selectedPanels)">
      <p-table
        dataKey="panelId"
        selectionMode="multiple"
        [value]="linkedPanels"
        [(selection)]="selectedPanels"
        [metaKeySelection]="false"
        [paginator]="linkedPanels.length > rows"
        [rows]="rows"
      >
        <ng-template #header>
          <tr>
            <th class="tick"><p-tableHeaderCheckbox ariaLabel="Alle auswählen" /></th>
            <th scope="col">Tastenpfad</th>
          </tr>
        </ng-template>
        <ng-template #body let-panel>
          <tr [pSelectableRow]="panel">
            <td><p-tableCheckbox [value]="panel" [ariaLabel]="pathOf(panel)" /></td>
            <td>{{ pathOf(panel) }}</td>
          </tr>
        </ng-template>
      </p-table>
    </frontend-dialog-frame>
  `,
  styles: `
    .tick {
      width: 50px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LinkedPanelDialogComponent {
  protected readonly dialog = injectDialog<LinkingPanel[], LinkingPanel[]>();
  /**
   * The caller has already left out panels that may not be changed, so each row can be chosen.
   */
  protected readonly linkedPanels = this.dialog.data;
  protected readonly rows = ROWS;
  /**
   * Nothing is ticked at first, so confirming at once returns an empty list and no linked panel is
   * overwritten. The table writes its selection back here through the two-way binding.
   */
  protected selectedPanels: LinkingPanel[] = [];

  /**
   * Joins the path for the cell and for the label of the checkbox, so that both name the row
   * alike: ['A', 'B'] becomes "A > B".
   */
  protected pathOf({ path }: LinkingPanel): string {
    return path.join(' > ');
  }
}
