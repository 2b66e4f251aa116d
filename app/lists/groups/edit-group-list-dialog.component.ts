import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { InputText } from 'primeng/inputtext';
import type { Observable } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { Dialogs, injectDialog } from '../../core/dialogs/dialogs';
import { SharedRecord } from '../../core/dialogs/shared-record';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { ListService } from '../../core/resources/lists/list.service';
import type { ListGroup, ListGroupDraft } from '../../model/lists/list-group';
import { FormFieldComponent } from '../../shell/admin/form/form-field.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';

/** Makes a group of lists or changes one. */
@Component({
  selector: 'frontend-edit-group-list-dialog',
  imports: [DialogFrameComponent, FormFieldComponent, FormsModule, InputText],
  template: `
    <frontend-dialog-frame withIcons [action]="save">
      <frontend-form-field label="Gruppenname" [error]="name().trim() ? '' : 'Gruppenname ist erforderlich.'">
        <input pInputText autocomplete="off" [(ngModel)]="name" />
      </frontend-form-field>
      <frontend-form-field label="Beschreibung">
        <input pInputText autocomplete="off" [(ngModel)]="description" />
      </frontend-form-field>
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditGroupListDialogComponent {
  private readonly listService = inject(ListService);
  private readonly dialogs = inject(Dialogs);
  private readonly dialog = injectDialog<ListGroup | ListGroupDraft, true>('No group was given to edit');

  /** None for a new group. */
  private readonly record = this.sharedRecord();
  protected readonly name = signal(this.dialog.data.name);
  protected readonly description = signal(this.dialog.data.description);

  protected readonly save = action(() => this.saveGroup(), {
    failure: 'Die Gruppe konnte nicht gespeichert werden.',
    done: () => this.dialog.close(true),
  });

  constructor() {
    const { name, description } = this.dialog.data;
    protectChanges(() => this.name() !== name || this.description() !== description);
  }

  private saveGroup(): Observable<unknown> {
    const values = { name: this.name(), description: this.description() };
    return this.record ? this.record.save(values) : this.listService.createGroup({ ...this.dialog.data, ...values });
  }

  private sharedRecord(): SharedRecord<ListGroup> | undefined {
    const group = this.dialog.data;
    if (!('id' in group)) return undefined;
    const read = () => this.listService.getGroupById(group.id);
    return new SharedRecord(this.dialogs, group, read, (changed) => this.listService.updateGroup(group.id, changed));
  }
}
