import { ChangeDetectionStrategy, Component, computed, inject, input, viewChild } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { type Action, action } from '../../core/dialogs/action';
import { OPEN_DIALOG } from '../../core/dialogs/dialogs';
import type { Failure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { PolicyRequestService } from '../../core/session/rights/policy-request.service';
import { PolicyService } from '../../core/session/rights/policy.service';
import type { PolicyTableNode, RightsMarks } from '../../core/session/rights/rights-table-row';
import type { PolicyTarget } from '../../model/users/policy-rule';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { PolicyManagementComponent, rightsKeys } from './policy-management.component';

/** What a dialog about the rights of one target keeps and does. */
export interface RightsOfDialog {
  readonly target: PolicyTarget;
  /** As the editor has reported them last. */
  changedRows: PolicyTableNode[];
  icons: RightsMarks;
  readonly save: Action;
}

/** For the constructor of such a dialog, before the editor starts: it finds its target in the local storage. */
export function rightsOfDialog(target: PolicyTarget, name: string, failure: Failure): RightsOfDialog {
  const policyService = inject(PolicyService);
  const policyRequestService = inject(PolicyRequestService);
  const toastService = inject(ToastService);
  const dialog = inject(OPEN_DIALOG);
  localStorage.setItem(rightsKeys.target, String(target.targetId));

  const rights: RightsOfDialog = {
    target,
    changedRows: [],
    icons: {},
    save: action(
      async () => {
        // Others may have changed rules since the editor has loaded them.
        const rules = await firstValueFrom(policyService.getAllRules());
        await policyRequestService.buildRequests(rights.changedRows, rules, target, rights.icons);
      },
      {
        failure,
        done: () => {
          toastService.success('Berechtigungen aktualisiert', `Die Berechtigungen für ${name} wurden aktualisiert`);
          dialog.close();
        },
      },
    ),
  };
  return rights;
}

/** The rights editor with the buttons of a dialog. */
@Component({
  selector: 'frontend-policy-dialog',
  imports: [DialogFrameComponent, PolicyManagementComponent],
  template: `
    <frontend-dialog-frame withIcons [action]="rights().save" [confirmDisabled]="!isReady()" [submitOnEnter]="false">
      <frontend-policy-management
        listHeight="40vh"
        [targetType]="rights().target.targetType"
        (tableContentChange)="rights().changedRows = $event"
        (iconChange)="rights().icons = $event"
      />
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PolicyDialogComponent {
  readonly rights = input.required<RightsOfDialog>();

  private readonly editor = viewChild(PolicyManagementComponent);
  protected readonly isReady = computed(() => !!this.editor()?.isReady());
}
