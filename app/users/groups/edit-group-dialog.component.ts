/*
 * Edits a copy of a group in a signal and stores it together with its picture. The fields go
 * through change(), which replaces the group object, and save runs saveGroup() and closes the
 * dialog with true once that has worked. Whether the group is new or stored is decided once, in
 * createRecord(), and the record made there does the storing from then on. The fields build on
 * each other in order: dialog must come before group and record, which read its data.
 */
import { ChangeDetectionStrategy, Component, inject, signal, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { type Observable, map, of, switchMap } from 'rxjs';
import { GridService } from '../../core/boards/grid.service';
import { action } from '../../core/dialogs/action';
import { Dialogs, injectDialog } from '../../core/dialogs/dialogs';
import { NewRecord } from '../../core/dialogs/new-record';
import { SharedRecord } from '../../core/dialogs/shared-record';
import { refusalText } from '../../core/dialogs/toast/request-failure';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { groupsIn } from '../../core/platform/http/group-fields';
import { GroupService } from '../../core/resources/people/group.service';
import { UserKind } from '../../core/resources/people/user-kind';
import { StartBoardComponent } from '../../editing/start-board/start-board.component';
import type { Group, GroupDraft } from '../../model/users/group';
import { FormFieldComponent } from '../../staff-kit/form/form-field.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { PictureFieldComponent } from '../picture-field.component';
import { PictureUploads } from '../picture-uploads';
import { TemplateChoiceComponent } from '../templates/template-choice.component';

export interface EditedGroup {
  group: Group | GroupDraft;
  userType: UserKind;
}

/** Has staff make a group or change one. */
@Component({
  selector: 'frontend-edit-group-dialog',
  imports: [
    DialogFrameComponent,
    FormFieldComponent,
    FormsModule,
    InputText,
    PictureFieldComponent,
    Select,
    StartBoardComponent,
    TemplateChoiceComponent,
    Textarea,
  ],
  templateUrl: './edit-group-dialog.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditGroupDialogComponent {
  private readonly groupService = inject(GroupService);
  private readonly pictureUploads = inject(PictureUploads);
  private readonly dialogs = inject(Dialogs);
  protected readonly dialog = injectDialog<EditedGroup, true>('No group was given to edit');

  protected readonly isStudentGroup = this.dialog.data.userType === UserKind.Student;
  /**
   * Begins as the very object from the dialog data. The check for unsaved changes relies on that
   * identity, so it must be neither copied here nor changed in place.
   */
  protected readonly group = signal(this.dialog.data.group);
  protected readonly ownStart = inject(GridService).rootGridId;
  /**
   * Reading it before the view exists throws, so the constructor touches it only inside the
   * function it hands over.
   */
  private readonly picture = viewChild.required(PictureFieldComponent);
  private readonly record = this.createRecord();

  /**
   * null is a choice of its own, leaving the matter to the system setting. It must not be mixed up
   * with false, which switches it off.
   */
  protected readonly choices = [
    { label: 'Systemeinstellung nutzen', value: null },
    { label: 'Aktiviert', value: true },
    { label: 'Deaktiviert', value: false },
  ];

  protected readonly save = action(() => this.saveGroup(), {
    failure: (error) => refusalText(error) ?? 'Die Gruppe konnte nicht gespeichert werden.',
    // The true tells the opener that something was saved. GroupTreeComponent treats closing
    // without a value as cancelled and reloads.
    done: () => this.dialog.close(true),
  });

  constructor() {
    // Typing a letter and deleting it again still counts as a change, because change() makes a new
    // object each time. The picture is asked separately, as a new file isn't part of the group
    // until it is saved.
    protectChanges(() => this.group() !== this.dialog.data.group || this.picture().hasNewPicture());
  }

  protected change(changes: Partial<GroupDraft>): void {
    this.group.update((group) => ({ ...group, ...changes }));
  }

  private saveGroup(): Observable<unknown> {
    // The picture goes first, because the group needs its path. If the upload fails, the group
    // isn't saved. Without a new file the present path is kept.
    return this.picture()
      .getFile()
      .pipe(
        switchMap((file) => (file ? this.pictureUploads.upload(file) : of(this.group().picturePath))),
        switchMap((picturePath) => this.record.save({ ...this.group(), picturePath })),
      );
  }

  /**
   * A key named id marks a stored group, even if its value were undefined, so a draft must not
   * carry that key at all. For a draft that has been made already, the update lays the entered
   * values over the made group: entered fields win, and those the draft lacks stay as the service
   * gave them.
   */
  private createRecord(): SharedRecord<Group> | NewRecord<GroupDraft, Group> {
    const { group, userType } = this.dialog.data;
    if (!('id' in group)) {
      const { parentGroupId } = group;
      // Puts the draft's parent onto each group found below it, whatever the group itself said.
      const inPlace = (each: Group) => ({ ...each, parentGroupId });
      return new NewRecord<GroupDraft, Group>(
        () => this.groupService.getAll(userType).pipe(map((tree) => groupsIn(tree, parentGroupId).map(inPlace))),
        (values) => this.groupService.create(values, userType),
        (made, values) => this.groupService.update(made.id, { ...made, ...values }, userType),
      );
    }
    const read = () => this.groupService.getById(group.id, userType);
    return new SharedRecord(this.dialogs, group, read, (changed) => this.groupService.update(group.id, changed, userType));
  }
}
