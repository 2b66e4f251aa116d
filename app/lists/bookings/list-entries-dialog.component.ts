/*
 * Shows the bookings of one list in a table that can be searched, sorted and ticked, and saves
 * them as a CSV file. The list comes from the dialog's data; its entries are loaded and given a
 * readable time before they reach the table. Search text and selection are separate signals, so a
 * ticked entry can be outside the current search, and the export takes both into account.
 */
import { ChangeDetectionStrategy, Component, DOCUMENT, computed, inject, signal, viewChild } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import dayjs from 'dayjs';
import { Button } from 'primeng/button';
import { map } from 'rxjs';
import { injectDialog } from '../../core/dialogs/dialogs';
import { german, saveCsv } from '../../core/media/files/csv';
import { ListService } from '../../core/resources/lists/list.service';
import type { CollectionList, ListEntry } from '../../model/lists/collection-list';
import { searchFor } from '../../model/texts/comparing';
import { SearchFieldComponent } from '../../staff-kit/search-field/search-field.component';
import { staffTable } from '../../staff-kit/table/staff-table';
import { StaffTableComponent } from '../../staff-kit/table/staff-table.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';

/**
 * The original `createdAt` stays beside the text because the table sorts by it. As text,
 * 02.01.2025 would come before 03.12.2024.
 */
interface ShownEntry extends ListEntry {
  /** When it was booked, as people read it. */
  readonly time: string;
}

/** Who signed in to a list, or out of it, and when. */
@Component({
  selector: 'frontend-list-entries-dialog',
  imports: [Button, DialogFrameComponent, SearchFieldComponent, ...staffTable],
  template: `
    <frontend-dialog-frame>
      <div class="caption">
        <p-button
          icon="custom-icon-upload"
          label="Export"
          [text]="true"
          [disabled]="!hasFound() && !selection().length"
          (onClick)="export()"
        />
        <frontend-search-field label="Suche..." [(searchTerm)]="searchText" />
      </div>
      <frontend-staff-table
        label="Buchungen"
        empty="Keine Buchungen."
        failure="Die Buchungen konnten nicht geladen werden."
        tickBoxes
        [pageSizes]="[12]"
        [rowHeight]="45"
        [(selection)]="selection"
      >
        <ng-template #head>
          <th sortBy="firstname">Vorname</th>
          <th sortBy="lastname">Nachname</th>
          <th sortBy="status">Status</th>
          <th sortBy="createdAt">Ausgeführt um</th>
        </ng-template>
        <ng-container *frontendRow="let entry of entries; only: isFound()">
          <td>{{ entry.firstname }}</td>
          <td>{{ entry.lastname }}</td>
          <td>{{ entry.status }}</td>
          <td>{{ entry.time }}</td>
        </ng-container>
      </frontend-staff-table>
      <p-button buttons icon="custom-icon-arrow-back" label="Schließen" severity="secondary" [raised]="true" (onClick)="dialog.close()" />
    </frontend-dialog-frame>
  `,
  styles: `
    .caption {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space) var(--space-2);
    }
    frontend-staff-table {
      height: min(630px, 60vh);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListEntriesDialogComponent {
  private readonly listService = inject(ListService);
  private readonly document = inject(DOCUMENT);
  protected readonly dialog = injectDialog<CollectionList>('No list was given to show');

  protected readonly searchText = signal('');
  protected readonly selection = signal<readonly ShownEntry[]>([]);
  protected readonly entries = rxResource({
    stream: () => this.listService.getAllListEntries(this.dialog.data.id).pipe(map((entries) => entries.map(toShownEntry))),
  });
  /**
   * Yields a function, so the search text is prepared once per change and not for each row. The
   * moment is offered both as shown, such as 05.03.2024, and in ISO form, such as 2024-03-05, the
   * latter in UTC.
   */
  protected readonly isFound = computed(() => {
    const isFound = searchFor(this.searchText());
    return ({ firstname, lastname, status, time, createdAt }: ShownEntry) =>
      isFound(firstname, lastname, status, time, createdAt?.toISOString());
  });
  private readonly table = viewChild.required<StaffTableComponent<ShownEntry>>(StaffTableComponent);
  /**
   * `hasValue` has to be asked first, as there is no array to search while the entries are loading
   * or after that has failed.
   */
  protected readonly hasFound = computed(() => this.entries.hasValue() && this.entries.value().some(this.isFound()));

  /** The chosen ones; without a choice all that are found. In the order of the screen. */
  protected export(): void {
    const [found, chosen] = [this.table().sorted(), this.selection()];
    // Compares ids and not objects, so an entry is recognised even when the table and the
    // selection hold different copies of it.
    const isIn = (entries: readonly ShownEntry[]) => (entry: ShownEntry) => entries.some(({ id }) => id === entry.id);
    // Chosen entries on the screen come first in its order, then those the search hides. With A,
    // B, C found and C, X, A chosen, the file holds A, C, X.
    const exported = chosen.length ? [...found.filter(isIn(chosen)), ...chosen.filter((entry) => !isIn(found)(entry))] : found;
    const rows = exported.map(({ firstname, lastname, status, time }) => [firstname, lastname, status, time]);
    // The headings must keep the order in which the row values are picked above, since nothing
    // else ties a value to its column.
    saveCsv(this.document, `${this.dialog.data.name}.csv`, [['Vorname', 'Nachname', 'Status', 'Ausgeführt um'], ...rows], german);
  }
}

/**
 * The text is in the local time of the browser. An entry without a moment gets an empty text,
 * which leaves its cell blank in the table and in the file.
 */
function toShownEntry(entry: ListEntry): ShownEntry {
  return { ...entry, time: entry.createdAt ? dayjs(entry.createdAt).format('DD.MM.YYYY HH:mm:ss') : '' };
}
