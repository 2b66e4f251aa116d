/*
 * Lets staff narrow down a list of students and hands back the guids of those still ticked. The
 * students arrive in the dialog's data, and their guids fill one signal, a set that the checkboxes
 * read and each click replaces. Whether all are ticked is computed from that set. Confirming
 * closes the dialog with the set copied into an array, and is disabled while the set is empty.
 */
import { ChangeDetectionStrategy, Component, computed, signal } from '@angular/core';
import { injectDialog } from '../../core/dialogs/dialogs';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import type { SelectableStudent, SelectedStudents } from './select-students-dialog-utility';

/** Staff say for whom a change counts; at first for all. */
@Component({
  selector: 'learningpath-select-students-dialog',
  imports: [DialogFrameComponent],
  template: `
    <frontend-dialog-frame
      confirmLabel="Bestätigen"
      [confirmDisabled]="!selectedStudents().size"
      (confirm)="dialog.close({ selectedGuids: [...selectedStudents()] })"
    >
      <table>
        <thead>
          <tr>
            <th>
              <label>
                <input
                  type="checkbox"
                  aria-label="Alle auswählen"
                  [checked]="areAllSelected()"
                  [indeterminate]="selectedStudents().size > 0 && !areAllSelected()"
                  (change)="toggleAll()"
                />
              </label>
            </th>
            <th scope="col">Name</th>
          </tr>
        </thead>
        <tbody>
          @for (student of students; track student.guid) {
            <tr>
              <td>
                <label>
                  <input
                    type="checkbox"
                    [attr.aria-label]="student.name"
                    [checked]="selectedStudents().has(student.guid)"
                    (change)="toggle(student.guid)"
                  />
                </label>
              </td>
              <td (click)="toggle(student.guid)">{{ student.name }}</td>
            </tr>
          }
        </tbody>
      </table>
    </frontend-dialog-frame>
  `,
  styles: `
    table {
      min-width: min(24rem, 80vw);
      border-collapse: collapse;
    }
    th,
    td {
      border-bottom: 1px solid var(--line);
      text-align: left;
    }
    label {
      display: grid;
      place-items: center;
      width: var(--target);
      height: var(--target);
    }
    input {
      width: 20px;
      height: 20px;
      accent-color: var(--dadez-blue);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SelectStudentsDialogComponent {
  protected readonly dialog = injectDialog<{ students: readonly SelectableStudent[] }, SelectedStudents>(
    'Data for Select Students Dialog missing',
  );

  protected readonly students = this.dialog.data.students;
  protected readonly selectedStudents = signal<ReadonlySet<string>>(new Set(this.students.map(({ guid }) => guid)));
  /**
   * Comparing sizes is enough because the set only ever holds guids taken from `students`; it
   * needs those guids to be distinct. With no students 0 equals 0, so this is true while
   * confirming stays disabled.
   */
  protected readonly areAllSelected = computed(() => this.selectedStudents().size === this.students.length);

  protected toggleAll(): void {
    // A partial choice is filled up before it can be emptied: 2 of 3 ticked becomes 3, and 3 of 3
    // becomes none.
    this.selectedStudents.set(new Set(this.areAllSelected() ? [] : this.students.map(({ guid }) => guid)));
  }

  protected toggle(guid: string): void {
    this.selectedStudents.update((selected) => {
      // The signal compares by identity, so a set changed in place would count as unchanged and
      // the checkboxes would not follow.
      const changed = new Set(selected);
      // `delete` tells whether the guid was in the set, so a guid that was not there is added
      // instead.
      if (!changed.delete(guid)) changed.add(guid);
      return changed;
    });
  }
}
