import { ChangeDetectionStrategy, Component, computed, inject, input, viewChild } from '@angular/core';
import { action } from '../../core/dialogs/action';
import { OPEN_DIALOG } from '../../core/dialogs/dialogs';
import type { Failure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import type { PolicyTarget } from '../../model/users/policy-rule';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { PolicyManagementComponent, rightsKeys } from './policy-management.component';

/** Whose rights a dialog is about, and what it says when they can't be saved. */
export interface RightsOfDialog {
  readonly target: PolicyTarget;
  readonly name: string;
  readonly failure: Failure;
}

/** For the constructor of such a dialog, before the editor starts: it finds its target in the local storage. */
export function rightsOfDialog(target: PolicyTarget, name: string, failure: Failure): RightsOfDialog {
  localStorage.setItem(rightsKeys.target, String(target.targetId));
  return { target, name, failure };
}

/** The rights editor with the buttons of a dialog. */
@Component({
  selector: 'frontend-policy-dialog',
  imports: [DialogFrameComponent, PolicyManagementComponent],
  template: `
    <frontend-dialog-frame withIcons [action]="save" [confirmDisabled]="!isReady()" [submitOnEnter]="false">
      <frontend-policy-management listHeight="40vh" [targetType]="rights().target.targetType" />
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PolicyDialogComponent {
  private readonly toastService = inject(ToastService);
  private readonly dialog = inject(OPEN_DIALOG);

  readonly rights = input.required<RightsOfDialog>();

  private readonly editor = viewChild(PolicyManagementComponent);
  protected readonly isReady = computed(() => !!this.editor()?.isReady());

  protected readonly save = action(() => this.editor()!.saveChanges(), {
    failure: () => this.rights().failure,
    done: () => {
      this.toastService.success('Berechtigungen aktualisiert', `Die Berechtigungen für ${this.rights().name} wurden aktualisiert`);
      this.dialog.close();
    },
  });
}
