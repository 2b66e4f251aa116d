/*
 * Lists participants with the name of their template and offers commands on them, for one row or
 * for the whole selection. The rows come from memberList, which is given the group and a step that
 * adds the template names. Commands open dialogs, and the list is read again when they have done
 * something. Two effects reload it as well: when a template run ends and when a search is cleared.
 */
import { ChangeDetectionStrategy, Component, DOCUMENT, effect, inject, input, untracked } from '@angular/core';
import type { MenuItem } from 'primeng/api';
import { Button } from 'primeng/button';
import { catchError, forkJoin, map, of } from 'rxjs';
import { StudentGridTemplateService } from '../../core/boards/student-grid-template.service';
import { Dialogs } from '../../core/dialogs/dialogs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { UserKind } from '../../core/resources/people/user-kind';
import type { Group } from '../../model/users/group';
import { type UserDetails, userDetails } from '../../model/users/user-details';
import { staffTable } from '../../staff-kit/table/staff-table';
import { AvatarComponent } from '../../shell/avatar-menu/avatar.component';
import { referenceTo } from '../groups/group-choice.component';
import { memberList } from '../member-list';
import { openBoard } from '../../editing/open-board';
import { PasswordDialogs } from '../passwords/password-dialogs';
import { PeopleFilterComponent } from '../people-filter.component';
import { TemplateRuns } from '../template-runs';

/** The participants: all of them, or the members of a group. */
@Component({
  selector: 'frontend-student-member-list',
  imports: [AvatarComponent, Button, PeopleFilterComponent, staffTable],
  templateUrl: './student-member-list.component.html',
  styleUrl: '../member-list.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StudentMemberListComponent {
  private readonly dialogs = inject(Dialogs);
  private readonly document = inject(DOCUMENT);
  private readonly toast = inject(ToastService);
  private readonly passwordDialogs = inject(PasswordDialogs);
  private readonly templateService = inject(StudentGridTemplateService);
  private readonly templateRuns = inject(TemplateRuns);

  /** None: everybody. */
  readonly displayGroup = input<Group>();

  /**
   * Waits for both the people and the template names. A studentTemplateId of 7 becomes the name of
   * template 7; a missing or unknown id becomes an empty text.
   */
  protected readonly list = memberList(UserKind.Student, this.displayGroup, (people) =>
    forkJoin([people, this.templateNames()]).pipe(
      map(([all, names]) => all.map((each) => ({ ...each, studentTemplateName: names.get(each.studentTemplateId) ?? '' }))),
    ),
  );

  constructor() {
    // Remembers the previous state, because only the change from updating to not updating matters.
    // Starting with false keeps the first run of the effect from reloading.
    let wasUpdating = false;
    effect(() => {
      const isUpdating = this.templateRuns.isUpdatingUsers();
      // untracked keeps signals read by reload() from becoming dependencies of this effect, which
      // would make it run for unrelated changes.
      if (wasUpdating && !isUpdating) untracked(() => this.list.reload());
      wasUpdating = isUpdating;
    });
    // Whoever has ended a search sees the participants as they are now.
    let lastSearch = '';
    effect(() => {
      const search = this.list.searchText();
      // Going from 'an' to '' reloads; from '' to 'an' or from 'an' to 'ann' does not.
      if (lastSearch && !search) untracked(() => this.list.reload());
      lastSearch = search;
    });
  }

  protected groupsOf({ groups }: UserDetails): string {
    return groups.map(({ name }) => name).join(', ');
  }

  protected addUser(): void {
    // Inside a group, the new participant starts as its member, and the dialog then suggests that
    // group's template.
    const group = this.displayGroup();
    this.edit(userDetails({ groups: group ? [referenceTo(group)] : [] }));
  }

  /**
   * An arrow function in a field, so that it keeps its this when handed over as a plain function.
   */
  protected readonly entriesOf = (participant: UserDetails): MenuItem[] => {
    const selected = this.list.selected();
    // A command is meant for the row that was touched, or for all selected ones when it belongs to them.
    const isOneOfSeveral = selected.length > 1 && selected.some(({ id }) => id === participant.id);
    // With 1, 2 and 3 selected, the menu of row 2 acts on all three, but that of row 5 on 5 alone.
    // A single selected row gets the full menu.
    const participants = isOneOfSeveral ? selected : [participant];
    const assign: MenuItem = {
      label: 'Vorlage zuweisen',
      icon: 'custom-icon-paste-template',
      command: () => this.assignTemplate(participants),
    };
    const createCards: MenuItem = {
      label: 'Teilnehmerkarte erstellen',
      icon: 'custom-icon-credit-card',
      command: () => this.passwordDialogs.createCards(participants).subscribe(() => this.list.reload(participant)),
    };
    // Only the commands that accept several people are left; the others work on one participant.
    if (isOneOfSeveral) return [assign, createCards];
    const { rootGridId } = participant;
    const open = { label: 'Teilnehmerebene öffnen', icon: 'custom-icon-grid', command: () => openBoard(this.document, rootGridId) };
    // The entry for opening the board appears only with a rootGridId above 0.
    return [
      { label: 'Bearbeiten', icon: 'custom-icon-edit', command: () => this.edit(participant) },
      { label: 'Passwort zurücksetzen', icon: 'custom-icon-password-reset', command: () => this.setPassword(participant) },
      createCards,
      ...(rootGridId > 0 ? [open] : []),
      assign,
    ];
  };

  protected edit(participant: UserDetails): void {
    const load = () => import('./edit-student-dialog.component').then((m) => m.EditStudentDialogComponent);
    const options = { header: 'Teilnehmer verwalten', width: '500px', height: '80vh', data: participant };
    // What the reload is given at the end: the saved person if there is one, otherwise the one the
    // dialog was opened with.
    let current = participant;
    this.dialogs.open<UserDetails, UserDetails>(load, options).subscribe({
      next: (saved) => {
        current = saved;
        // Only somebody new becomes the selection; after a change the selection stays as it was.
        if (!participant.id) this.list.selected.set([saved]);
      },
      // Also after cancelling: part of it may have been stored by then.
      complete: () => this.list.reload(current),
    });
  }

  private setPassword(participant: UserDetails): void {
    this.passwordDialogs.setPassword(participant).subscribe(() => this.list.reload(participant));
  }

  private assignTemplate(participants: readonly UserDetails[]): void {
    const load = () => import('./edit-student-panel-options-dialog.component').then((m) => m.EditStudentPanelOptionsDialogComponent);
    this.dialogs.open<true>(load, { header: 'Teilnehmerebenen Vorlage', width: '450px', data: participants }).subscribe(() => {
      // Those just served leave the selection, while others stay selected. The rows themselves are
      // refreshed later, by the effect that sees the template run end.
      const served = new Set(participants.map(({ id }) => id));
      this.list.selected.update((selected) => selected.filter(({ id }) => !served.has(id)));
    });
  }

  /**
   * The error is caught before the names are mapped, so a failure gives an empty map and the
   * participants still appear, with blank template names. Otherwise forkJoin would fail and take
   * the people with it. The key type admits null and undefined so that a missing studentTemplateId
   * can be looked up directly.
   */
  private templateNames() {
    return this.templateService.getAllStudentGridTemplates().pipe(
      catchError((error: unknown) => {
        showFailure(this.toast, 'Die Teilnehmervorlagen konnten nicht geladen werden', error);
        return of([]);
      }),
      map((templates) => new Map<number | null | undefined, string>(templates.map(({ id, name }) => [id, name]))),
    );
  }
}
