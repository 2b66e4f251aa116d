/*
 * Shows the form for name and description and stores what it returns, either as a new group or as
 * a change to an existing one. Which of the two it is gets decided once, when the dialog opens, by
 * whether the given data has an `id`. The form calls `store`, and its `saved` event closes the
 * dialog with `true`.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { Dialogs, injectDialog } from '../../core/dialogs/dialogs';
import { NewRecord } from '../../core/dialogs/new-record';
import { SharedRecord } from '../../core/dialogs/shared-record';
import { groupsIn } from '../../core/platform/http/group-fields';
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

  /**
   * Has to stand below `listService` and `dialog`, since `createRecord` reads the dialog's data
   * while the fields are being set up.
   */
  private readonly record = this.createRecord();

  protected readonly store = (values: NameAndDescription): Observable<unknown> => this.record.save(values);

  /**
   * A draft has no `id` key at all, and this is what sets it apart. In the draft's case the form's
   * values are spread last, so they replace the blank name and description while `parentGroupId`
   * stays as given.
   */
  private createRecord(): SharedRecord<ListGroup> | NewRecord<NameAndDescription, ListGroup> {
    const group = this.dialog.data;
    if (!('id' in group)) {
      return new NewRecord(
        () => this.listService.getAllGroups().pipe(map((tree) => groupsIn(tree, group.parentGroupId))),
        (values) => this.listService.createGroup({ ...group, ...values }),
        (made, values) => this.listService.updateGroup(made.id, { ...made, ...values }),
      );
    }
    // Reads this one group afresh from the service, in contrast to `group`, which is as old as the
    // tree it was picked from.
    const read = () => this.listService.getGroupById(group.id);
    return new SharedRecord(this.dialogs, group, read, (changed) => this.listService.updateGroup(group.id, changed));
  }
}
