/*
 * Shows the sign-in lists that pass three filters (group, enabled state, search text) and either
 * opens dialogs that change them or emits the one picked. `lists` holds what was loaded, `isShown`
 * turns the filters into one test, and the page tells through `displayGroup` and `picked` what it
 * wants to see. Edits, bookings and deletions go to dialogs or to `ListDeletion`, and the lists
 * are loaded again afterwards, so nothing is patched in place. In `editor` mode a choice leaves
 * through `selectedListChange`, and the parent has to hand it back as `picked`.
 */
import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, booleanAttribute, computed, inject, input, output, signal } from '@angular/core';
import type { MenuItem } from 'primeng/api';
import { Button } from 'primeng/button';
import { Popover } from 'primeng/popover';
import { Dialogs } from '../core/dialogs/dialogs';
import { ScreenShape } from '../core/platform/browser/screen-shape';
import { changingResource } from '../core/platform/changing-resource';
import { allGroups } from '../core/platform/http/group-fields';
import { ListService } from '../core/resources/lists/list.service';
import type { CollectionList } from '../model/lists/collection-list';
import type { ListGroup } from '../model/lists/list-group';
import { searchFor } from '../model/texts/comparing';
import { SearchFieldComponent } from '../staff-kit/search-field/search-field.component';
import { SwitchRowComponent } from '../staff-kit/switch-row.component';
import { staffTable } from '../staff-kit/table/staff-table';
import { ListGroups } from './groups/list-groups';
import { ListDeletion } from './list-deletion';
import type { EditedList } from './settings/edit-list-dialog.component';

/** The table of sign-in lists: staff manage them here, or pick one for a page. It needs `ListGroups`. */
@Component({
  selector: 'frontend-collection-list',
  imports: [Button, DatePipe, Popover, SearchFieldComponent, SwitchRowComponent, ...staffTable],
  templateUrl: './collection-list.component.html',
  styleUrl: './collection-list.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CollectionListComponent {
  private readonly listService = inject(ListService);
  private readonly listDeletion = inject(ListDeletion);
  private readonly listGroups = inject(ListGroups);
  private readonly dialogs = inject(Dialogs);

  /** Only lists of this group and of those in it; none: all lists. */
  readonly displayGroup = input<ListGroup>();
  readonly readonly = input(false, { transform: booleanAttribute });
  /** Lists are only picked, among those that are enabled. */
  readonly editor = input(false, { transform: booleanAttribute });
  /** The list that is picked. */
  readonly picked = input<number>();
  readonly selectedListChange = output<CollectionList>();

  protected readonly isPhone = inject(ScreenShape).isPhone;
  protected readonly lists = changingResource({ stream: () => this.listService.getAllLists() });
  /**
   * While this is true, disabled lists are hidden. Turning it off has no effect in `editor` mode,
   * where `isShown` leaves them out anyway.
   */
  protected readonly filterDisabledLists = signal(true);
  protected readonly searchText = signal('');

  /**
   * Undefined means that no group limits the lists, which is not the same as an empty set: that
   * would hide them all.
   */
  private readonly shownGroupIds = computed(() => {
    const group = this.displayGroup();
    return group && new Set(allGroups([group]).map(({ id }) => id));
  });
  /**
   * Gives a function, and a new one whenever a filter changes, so the search text is prepared once
   * and not for each list. With group 4 chosen and group 7 in it, the set is {4, 7}: a list with
   * `groupIds` [7, 9] passes, one with [] does not, though it is seen when no group is chosen.
   * `editor` mode searches names alone, otherwise descriptions count too.
   */
  protected readonly isShown = computed(() => {
    const groupIds = this.shownGroupIds();
    const withDisabled = !this.editor() && !this.filterDisabledLists();
    const isFound = searchFor(this.searchText());
    const searched = this.editor() ? ({ name }: CollectionList) => [name] : ({ name, description }: CollectionList) => [name, description];
    return (list: CollectionList) =>
      (withDisabled || list.enabled) && (!groupIds || list.groupIds.some((id) => groupIds.has(id))) && isFound(...searched(list));
  });
  /**
   * Counts what was loaded, before the filters. That is how `absence` can tell a search without
   * results from a stock without lists.
   */
  protected readonly hasLists = computed(() => this.lists.hasValue() && this.lists.value().length > 0);
  /** Said in place of lists. Those of other groups, and disabled ones, may be hidden. */
  protected readonly absence = computed(() => (this.hasLists() ? 'Keine Listen gefunden.' : 'Es gibt noch keine Liste.'));
  /**
   * Looks among all loaded lists and not just the shown ones, so a filter doesn't undo the pick.
   * Without a pick, or before the lists have come, it is empty.
   */
  protected readonly pickedLists = computed(() => {
    const lists = this.lists.hasValue() ? this.lists.value() : [];
    return lists.filter(({ id }) => id === this.picked());
  });

  protected readonly createContextMenu = (list: CollectionList): MenuItem[] => [
    { label: 'Buchungen', icon: 'custom-icon-eye', command: () => this.showList(list) },
    { label: 'Bearbeiten', icon: 'custom-icon-edit', command: () => this.editList(list) },
    { separator: true },
    { label: 'Zurücksetzen', icon: 'custom-icon-refresh', command: () => this.resetListEntries(list) },
    { label: 'Löschen', icon: 'custom-icon-delete', command: () => this.deleteList(list) },
  ];

  protected getGroupNamesForList({ groupIds }: CollectionList): string {
    return this.listGroups.namesOf(groupIds);
  }

  /**
   * An empty selection emits nothing, so the parent keeps its last pick.
   */
  protected onSelectList([list]: readonly CollectionList[]): void {
    if (list) this.selectedListChange.emit(list);
  }

  protected addList(): void {
    this.openSettings();
  }

  protected editList(list: CollectionList): void {
    if (!this.readonly()) this.openSettings(list);
  }

  /**
   * Without a list the dialog makes a new one. The reload waits for the stream to complete and not
   * for a value, because the dialog also closes without an answer after saving.
   */
  private openSettings(list?: CollectionList): void {
    const load = () => import('./settings/edit-list-dialog.component').then((m) => m.EditListDialogComponent);
    const { groups, topGroups } = this.listGroups;
    // Groups that failed to load get another try here. The dialog needn't wait for them: it is
    // given the signal `topGroups` itself and not its present value, so they appear in it once
    // they come.
    if (groups.error()) groups.reload();
    const data: EditedList = { list, groups: topGroups, groupId: this.displayGroup()?.id };
    this.dialogs.open(load, { header: 'Liste verwalten', width: '500px', data }).subscribe({ complete: () => this.lists.reload() });
  }

  private showList(list: CollectionList): void {
    const load = () => import('./bookings/list-entries-dialog.component').then((m) => m.ListEntriesDialogComponent);
    const options = { header: `Liste: ${list.name}`, width: 'max(50vw, min(46rem, 100vw))', data: list };
    this.dialogs.open(load, options).subscribe({ complete: () => this.lists.reload() });
  }

  /**
   * `ListDeletion` gives a value only after a deletion. When people decline or the request fails,
   * the stream just completes and nothing is loaded again.
   */
  private resetListEntries(list: CollectionList): void {
    this.listDeletion.deleteEntries(list).subscribe(() => this.lists.reload());
  }

  private deleteList(list: CollectionList): void {
    this.listDeletion.deleteList(list).subscribe(() => this.lists.reload());
  }
}
