import { ChangeDetectionStrategy, Component, type ElementRef, inject, signal, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { InputText } from 'primeng/inputtext';
import { EMPTY, type Observable } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { injectDialog } from '../../core/dialogs/dialogs';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { ListService } from '../../core/resources/lists/list.service';
import type { ListGroup, ListGroupDraft } from '../../model/lists/list-group';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';

/** Makes a group of lists or changes one. */
@Component({
  selector: 'frontend-edit-group-list-dialog',
  imports: [DialogFrameComponent, FormsModule, InputText],
  template: `
    <frontend-dialog-frame withIcons [action]="save">
      <div class="form-field">
        <label for="list-group-name">Gruppenname</label>
        <input
          #nameField
          pInputText
          id="list-group-name"
          aria-describedby="list-group-name-missing"
          autocomplete="off"
          [attr.aria-invalid]="submitted() && !name().trim()"
          [(ngModel)]="name"
        />
        @if (submitted() && !name().trim()) {
          <p id="list-group-name-missing">Gruppenname ist erforderlich.</p>
        }
      </div>
      <div class="form-field">
        <label for="list-group-description">Beschreibung</label>
        <input pInputText id="list-group-description" autocomplete="off" [(ngModel)]="description" />
      </div>
    </frontend-dialog-frame>
  `,
  styles: `
    p {
      color: var(--danger-dark);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditGroupListDialogComponent {
  private readonly listService = inject(ListService);
  private readonly dialog = injectDialog<ListGroup | ListGroupDraft, true>('No group was given to edit');

  protected readonly name = signal(this.dialog.data.name);
  protected readonly description = signal(this.dialog.data.description);
  protected readonly submitted = signal(false);
  private readonly nameField = viewChild.required<ElementRef<HTMLInputElement>>('nameField');

  protected readonly save = action(() => this.saveGroup(), {
    failure: 'Die Gruppe konnte nicht gespeichert werden.',
    done: () => this.dialog.close(true),
  });

  constructor() {
    const { name, description } = this.dialog.data;
    protectChanges(() => this.name() !== name || this.description() !== description);
  }

  private saveGroup(): Observable<void> {
    this.submitted.set(true);
    if (!this.name().trim()) {
      this.nameField().nativeElement.focus();
      return EMPTY;
    }
    const group = { ...this.dialog.data, name: this.name(), description: this.description() };
    return 'id' in group ? this.listService.updateGroup(group.id, group) : this.listService.createGroup(group);
  }
}
