import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { Dialogs, injectDialog } from '../../core/dialogs/dialogs';
import { SharedRecord } from '../../core/dialogs/shared-record';
import { ListService } from '../../core/resources/lists/list.service';
import { type NameAndDescription, NamedRecordFormComponent } from '../../editing/named-record/named-record-form.component';
import type { ListGroup, ListGroupDraft } from '../../model/lists/list-group';

/** Makes a group of lists or changes one. */
@Component({
  selector: 'frontend-edit-group-list-dialog',
  imports: [NamedRecordFormComponent],
  template: `
    <frontend-named-record-form
      label="Gruppenname"
      failure="Die Gruppe konnte nicht gespeichert werden."
      [record]="dialog.data"
      [store]="store"
      (saved)="dialog.close(true)"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditGroupListDialogComponent {
  private readonly listService = inject(ListService);
  private readonly dialogs = inject(Dialogs);
  protected readonly dialog = injectDialog<ListGroup | ListGroupDraft, true>('No group was given to edit');

  /** None for a new group. */
  private readonly record = this.sharedRecord();

  protected readonly store = (values: NameAndDescription): Observable<unknown> =>
    this.record ? this.record.save(values) : this.listService.createGroup({ ...this.dialog.data, ...values });

  private sharedRecord(): SharedRecord<ListGroup> | undefined {
    const group = this.dialog.data;
    if (!('id' in group)) return undefined;
    const read = () => this.listService.getGroupById(group.id);
    return new SharedRecord(this.dialogs, group, read, (changed) => this.listService.updateGroup(group.id, changed));
  }
}
