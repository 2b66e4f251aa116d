/*
 * Holds the state that lists of people share: who is loaded, searched for, selected and current.
 * The id of the displayed group drives it, deciding what is loaded and resetting the selection and
 * the current person when it changes. Lists read the signals and call reload() after their own
 * changes. memberList() must run in an injection context, such as a field initializer, because it
 * injects services and ties a subscription to the life of its caller.
 */
import { DOCUMENT, type Signal, type WritableSignal, computed, inject, linkedSignal, signal } from '@angular/core';
import type { ResourceRef } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { Observable } from 'rxjs';
import { german, saveCsv } from '../core/media/files/csv';
import { changingResource } from '../core/platform/changing-resource';
import { CoreHttpService } from '../core/platform/http/core-http.service';
import { GroupService } from '../core/resources/people/group.service';
import type { UserKind } from '../core/resources/people/user-kind';
import { UserManagementService } from '../core/resources/people/user-management.service';
import type { Group } from '../model/users/group';
import type { UserDetails } from '../model/users/user-details';
import { searchFor } from '../model/texts/comparing';

export interface MemberList {
  readonly people: ResourceRef<readonly UserDetails[] | undefined>;
  readonly searchText: WritableSignal<string>;
  readonly hideDisabled: WritableSignal<boolean>;
  /**
   * A new function comes with each change of search, filter or group, so whoever reads the signal
   * notices.
   */
  readonly isShown: Signal<(person: UserDetails) => boolean>;
  readonly selected: WritableSignal<readonly UserDetails[]>;
  /** His page is shown. */
  readonly current: Signal<UserDetails | undefined>;
  /** Loads everybody anew, and goes on at the page of whoever was just worked on. */
  reload(person?: UserDetails): void;
  /** Address of the portrait. */
  pictureOf(person: UserDetails): string | undefined;
  exportSelected(): void;
}

/**
 * Field first, heading second; the order is that of the columns in the exported file. as const
 * keeps the field names exact, so that person[field] is type-checked.
 */
const columns = [
  ['username', 'Benutzername'],
  ['firstName', 'Vorname'],
  ['lastName', 'Nachname'],
  ['eMail', 'E-Mail'],
] as const;

type People = Observable<readonly UserDetails[]>;

/**
 * What the lists of users and of participants do alike. Another group begins with nobody selected.
 * @param complete adds what the list shows besides the people themselves
 */
export function memberList(
  kind: UserKind,
  displayGroup: Signal<Pick<Group, 'id'> | undefined>,
  complete = (people: People): People => people,
): MemberList {
  const userManagementService = inject(UserManagementService);
  const groupService = inject(GroupService);
  const coreHttpService = inject(CoreHttpService);
  const document = inject(DOCUMENT);
  // Reduced to the id, so a new object for the same group neither loads again nor clears the
  // selection.
  const groupId = computed(() => displayGroup()?.id);

  const people = changingResource({
    params: () => ({ groupId: groupId() }),
    // Without a group id everybody of this kind is loaded.
    stream: ({ params: { groupId } }) => complete(groupId ? groupService.getMember(groupId, kind) : userManagementService.getAll(kind)),
  });
  // Reloads the people only. Going through reload() below would also clear the current person.
  userManagementService.savedLate$.pipe(takeUntilDestroyed()).subscribe(() => people.reload());
  const searchText = signal('');
  const hideDisabled = signal(true);
  const selected = linkedSignal<string | undefined, readonly UserDetails[]>({ source: groupId, computation: () => [] });
  const current = linkedSignal<string | undefined, UserDetails | undefined>({ source: groupId, computation: () => undefined });

  return {
    people,
    searchText,
    hideDisabled,
    selected,
    current,
    isShown: computed(() => {
      groupId(); // as another search does, another group begins on its first page
      const isFound = searchFor(searchText());
      const onlyEnabled = hideDisabled();
      // With hideDisabled on, a disabled person stays out even if the search finds him.
      return ({ enabled, username, firstName, lastName }) => (enabled || !onlyEnabled) && isFound(username, firstName, lastName);
    }),
    reload(person) {
      // Called without a person, this clears the current one.
      current.set(person);
      people.reload();
    },
    pictureOf: ({ picturePath }) => (picturePath ? `${coreHttpService.PictureUrl}/${picturePath}` : undefined),
    exportSelected() {
      // Exports whoever is selected, in the order of selection, even if the search hides some of
      // them at the moment.
      const rows = selected().map((person) => columns.map(([field]) => person[field]));
      saveCsv(document, 'benutzer.csv', [columns.map(([, title]) => title), ...rows], german);
    },
  };
}
