/*
 * Edits the participants and groups assigned to a staff member. Groups and participants are loaded
 * side by side, and the rules for toggling are built once both are there. Every toggle replaces
 * the assignments with a new object, from which the marks in the tree and the table are computed.
 * Saving reads the user again, applies only the differences from the state at opening, and closes
 * the dialog with the result.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { type Observable, map, switchMap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { injectDialog } from '../../core/dialogs/dialogs';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { GroupMenuTreeComponent } from '../../editing/group-tree/group-menu-tree.component';
import type { Group } from '../../model/users/group';
import type { UserDetails } from '../../model/users/user-details';
import { searchFor } from '../../model/texts/comparing';
import { SearchFieldComponent } from '../../staff-kit/search-field/search-field.component';
import { staffTable } from '../../staff-kit/table/staff-table';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { AssignmentToggleComponent } from './assignment-toggle.component';
import { AssignmentRules, type Assignments } from './assignments';
import { LearningUserService } from './learning-user.service';

/**
 * Groups at every depth count, and the limit itself is still few: 40 are drawn at once, 41 are
 * searched.
 */
const MANY_GROUPS = 40;

/** Says which participants and groups a staff member looks after. */
@Component({
  selector: 'frontend-edit-teacher-dialog',
  imports: [AssignmentToggleComponent, DialogFrameComponent, GroupMenuTreeComponent, SearchFieldComponent, ...staffTable],
  templateUrl: './edit-teacher-dialog.component.html',
  styleUrl: './edit-teacher-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditTeacherDialogComponent {
  private readonly learningUserService = inject(LearningUserService);
  private readonly dialog = injectDialog<{ user: UserDetails }, UserDetails>('Data for EditTeacherDialog is missing');
  private readonly user = this.dialog.data.user;

  protected readonly groups = rxResource({ stream: () => this.learningUserService.getAllGroups() });
  /** Then they are searched, and opened on demand: to draw them all would take a second. */
  protected readonly hasManyGroups = computed(() => this.groups.hasValue() && countOf(this.groups.value()) > MANY_GROUPS);
  /**
   * The rules remember what each group has brought, so a reload of either list would build new
   * ones and lose that memory.
   */
  protected readonly students = rxResource({ stream: () => this.learningUserService.getAllStudents() });
  /** Absent until both lists are there. */
  private readonly rules = computed(() =>
    this.groups.hasValue() && this.students.hasValue() ? new AssignmentRules(this.groups.value(), this.students.value()) : undefined,
  );

  /**
   * Stays as it was at opening, since both the check for changes and the merge on saving measure
   * against it.
   */
  private readonly before: Assignments = { groups: new Set(this.user.assignedGroupIds), students: new Set(this.user.assignedStudentIds) };
  protected readonly assignments = signal(this.before);
  /**
   * Undefined until the rules exist, whereas the mark for everybody is simply false.
   */
  protected readonly assignedGroups = computed(() => this.rules()?.assignedGroups(this.assignments()));
  protected readonly isEverybodyAssigned = computed(() => !!this.rules()?.isEverybodyAssigned(this.assignments()));

  /** Its members are listed; none: everybody. */
  protected readonly selectedGroup = signal<Group | undefined>(undefined);
  protected readonly searchText = signal('');
  /**
   * Gives a test for one participant, so the search is prepared once per change of text or group
   * and not for each row. Only a participant's own group entries are compared: choosing a group
   * doesn't by itself bring up those listed solely under a group below it.
   */
  protected readonly isShown = computed(() => {
    const groupId = this.selectedGroup()?.id;
    const isFound = searchFor(this.searchText());
    return ({ firstName, lastName, groups }: UserDetails) =>
      (!groupId || groups.some(({ id }) => id === groupId)) && isFound(`${firstName} ${lastName}`);
  });

  protected readonly save = action(() => this.saveUser(), {
    failure: 'Speichern fehlgeschlagen',
    // The user handed back is the merged one that was sent, not the answer of the update.
    done: (user) => this.dialog.close(user),
  });

  constructor() {
    // Compared by identity, so switching a participant on and off again still counts as a change.
    protectChanges(() => this.assignments() !== this.before);
  }

  protected groupNames({ groups }: UserDetails): string {
    return groups.map(({ name }) => name).join(', ') || '-';
  }

  /** Without a group: everybody. */
  protected toggleGroup(group: Group | undefined): void {
    const rules = this.rules();
    // Before both lists are loaded a touch does nothing.
    if (rules) this.assignments.update((before) => (group ? rules.toggleGroup(before, group.id) : rules.toggleEverybody(before)));
  }

  protected toggleParticipant({ id }: UserDetails): void {
    this.assignments.update((before) => this.rules()?.toggleStudent(before, id) ?? before);
  }

  /** Colleagues may have entrusted others to him, and so does whoever joins one of his groups: only what was changed here changes. */
  private saveUser(): Observable<UserDetails> {
    // Taken before the request goes out; what is toggled while it runs isn't part of this save.
    const { groups, students } = this.assignments();
    return this.learningUserService.getById(this.user.id).pipe(
      map((stored) => ({
        ...stored,
        assignedGroupIds: withChanges(stored.assignedGroupIds, this.before.groups, groups),
        assignedStudentIds: withChanges(stored.assignedStudentIds, this.before.students, students),
      })),
      switchMap((user) => this.learningUserService.update(user.id, user).pipe(map(() => user))),
    );
  }
}

/**
 * An id in the stored list goes only if it was there at opening and was removed here. With a, b, c
 * stored, a, b before and b, d now, a is dropped, c stays as a colleague's addition and d is
 * added, which gives b, c, d.
 */
function withChanges(stored: readonly string[], before: ReadonlySet<string>, now: ReadonlySet<string>): string[] {
  // An id that was there at opening isn't added again, so one that a colleague has removed
  // meanwhile stays removed unless it was changed here.
  const added = [...now].filter((id) => !before.has(id));
  // The set keeps an id single when a colleague has added the same one meanwhile.
  return [...new Set([...stored.filter((id) => now.has(id) || !before.has(id)), ...added])];
}

/** With those in them. */
function countOf(groups: readonly Group[]): number {
  // A group with two groups below it counts as 3; an empty list gives 0 and ends the recursion.
  return groups.reduce((count, { subGroups }) => count + 1 + countOf(subGroups), 0);
}
