/*
 * Shows the tree of groups for one kind of user and changes it through a menu. Two things make it
 * load anew: a raised version in GroupService, which the effect watches, and an edit or deletion
 * here that ended without success. Success isn't handled on the spot, as the version reaches every
 * tree that watches it. Before a deletion the policy rules are read, so that the question can name
 * the bans that would end with the group.
 */
import { ChangeDetectionStrategy, Component, booleanAttribute, effect, inject, input, model, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { MenuItem } from 'primeng/api';
import { catchError, filter, isEmpty, map, of, switchMap, takeUntil } from 'rxjs';
import { GridService } from '../../core/boards/grid.service';
import { Dialogs } from '../../core/dialogs/dialogs';
import { NavigationService } from '../../core/navigation/navigation.service';
import { changingResource } from '../../core/platform/changing-resource';
import { GroupService } from '../../core/resources/people/group.service';
import type { UserKind } from '../../core/resources/people/user-kind';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import { PolicyService } from '../../core/session/rights/policy.service';
import { GroupDeletion } from '../../editing/group-tree/group-deletion';
import { GroupMenuTreeComponent } from '../../editing/group-tree/group-menu-tree.component';
import { NavigationOrigin } from '../../model/options/navigation-origin';
import type { Group, GroupDraft } from '../../model/users/group';
import { type PolicyRule, TargetType } from '../../model/users/policy-rule';
import type { EditedGroup } from './edit-group-dialog.component';

/** The groups of users or of participants below one entry that stands for everybody. A menu changes them. */
@Component({
  selector: 'frontend-group-tree',
  imports: [GroupMenuTreeComponent],
  template: `
    <frontend-group-menu-tree
      filter
      [allMemberCaption]="allMemberCaption()"
      [groups]="groups"
      [menu]="readonly() ? undefined : entriesOf"
      [(selectedGroup)]="selectedGroup"
    />
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      flex-direction: column;
      min-height: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GroupTreeComponent {
  private readonly groupService = inject(GroupService);
  private readonly dialogs = inject(Dialogs);
  private readonly groupDeletion = inject(GroupDeletion);
  private readonly policyService = inject(PolicyService);
  private readonly navigationService = inject(NavigationService);
  /**
   * Undefined until the id has arrived, and until then the board entry is shown for any group that
   * has a board.
   */
  private readonly dadezRootGrid = toSignal(inject(GridService).dadezRootGrid$.pipe(catchError(loggedWithRequest)));

  readonly allMemberCaption = input.required<string>();
  readonly userType = input.required<UserKind>();
  /** None: everybody. */
  readonly selectedGroup = model<Group>();
  /** Without a menu. */
  readonly readonly = input(false, { transform: booleanAttribute });

  protected readonly groups = changingResource({ params: () => this.userType(), stream: ({ params }) => this.groupService.getAll(params) });

  constructor() {
    // Starting from the present version keeps the first run of the effect from reloading what is
    // only just being loaded.
    let known = this.groupService.version();
    effect(() => {
      const version = this.groupService.version();
      // Without untracked, signals read during the reload would become dependencies of the effect
      // and could set it off again.
      if (version !== known) untracked(() => this.groups.reload());
      known = version;
    });
  }

  /**
   * Without a group the menu belongs to the entry for everybody. A new group then has no parent
   * and lands at the top, while editing and deleting are disabled, which is what lets their
   * commands use group!.
   */
  protected readonly entriesOf = (group: Group | undefined): MenuItem[] => {
    const entries: MenuItem[] = [
      { label: 'Neue Gruppe', icon: 'custom-icon-add', command: () => this.edit({ name: '', description: '', parentGroupId: group?.id }) },
      { label: 'Bearbeiten', icon: 'custom-icon-edit', disabled: !group, command: () => this.edit(group!) },
      { label: 'Löschen', icon: 'custom-icon-delete', disabled: !group, command: () => this.delete(group!) },
    ];
    const board = group?.rootGridId;
    if (board && board !== this.dadezRootGrid()) {
      const open = () => void this.navigationService.navigateToArea(NavigationOrigin.GRID, board);
      entries.push({ label: 'Gruppenebene öffnen', icon: 'custom-icon-grid', command: open });
    }
    return entries;
  };

  private edit(group: Group | GroupDraft): void {
    const load = () => import('./edit-group-dialog.component').then((m) => m.EditGroupDialogComponent);
    const data: EditedGroup = { group, userType: this.userType() };
    // isEmpty gives true only if the dialog closes without a value, and filter drops the false
    // that follows a save. So cancelling reloads this tree here, and saving doesn't.
    this.dialogs
      .open<true>(load, { header: 'Gruppe verwalten', width: '450px', data })
      .pipe(isEmpty(), filter(Boolean))
      // What has worked is told to all trees by the service.
      .subscribe(() => this.groups.reload());
  }

  private delete(group: Group): void {
    // Handed on as an observable, together with the text about the bans, for GroupDeletion to use.
    const request = this.groupService.delete(group.id, this.userType());
    // If the rules can't be read, the question still comes, only without the sentence on bans.
    // takeUntil stands ahead of switchMap on purpose of order: leaving the screen ends the wait
    // for the rules, but doesn't cut off a deletion that has already been handed over.
    this.policyService
      .getAllRules()
      .pipe(
        map((rules) => endingBans(group, rules)),
        catchError(() => of('')), // logged with the request
        takeUntil(this.dialogs.leavingScreen()), // else the question comes on the next one
        switchMap((consequence) => this.groupDeletion.delete(group, request, undefined, consequence)),
      )
      .subscribe((isDone) => {
        // After a refusal or failure the tree may be out of date, and no new version announces
        // that.
        if (!isDone) this.groups.reload();
      });
  }
}

/** What is closed to the members because of their group, and would be open without it. */
function endingBans(group: Group, rules: readonly PolicyRule[]): string {
  // Takes in all levels below: group 3 with subgroup 4, which holds 5, gives '3', '4', '5'.
  const idsOf = ({ id, subGroups }: Group): string[] => [String(id), ...subGroups.flatMap(idsOf)];
  const ids = idsOf(group);
  // Rules that allow something don't matter here. The ids are text on both sides, since includes
  // would not match 4 with '4'.
  const bans = rules.filter(({ approvalType, subject }) => approvalType.value === 'Deny' && ids.includes(String(subject.groupId)));
  // The set merges repeats: two bans on calendars and one on a panel named A give Kalendern and
  // „A“, each once.
  const names = new Set(
    bans.map(({ target }) => (target.targetType === TargetType.Panel ? `„${target.panelName}“` : kinds[target.targetType])),
  );
  // The leading line break sets the sentence apart from the text before it. Without bans nothing
  // is added.
  return names.size ? `\nDamit enden für ihre Mitglieder die Verbote bei: ${[...names].join(', ')}.` : '';
}

/**
 * Panels have no entry, because they are listed by their own name. Though declared below
 * endingBans, it is ready in time, as that runs only after the module has loaded.
 */
const kinds = { [TargetType.Calendar]: 'Kalendern', [TargetType.Survey]: 'Umfragen' };
