/*
 * Lists the calendars for staff and starts what can be done with each of them. The page signal
 * drives the request for the rows, while their total is fetched separately. Adding, editing and
 * deleting go through dialogs and end in a reload, which renews rows and total together. Whether a
 * calendar may be changed or deleted is asked of the policy hierarchy by its id, whereas the entry
 * for rights depends on the coordinator role.
 */
import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, DOCUMENT, computed, inject, linkedSignal, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { MenuItem } from 'primeng/api';
import dayjs from 'dayjs';
import { Button } from 'primeng/button';
import { from, switchMap } from 'rxjs';
import { Dialogs } from '../core/dialogs/dialogs';
import { ToastService } from '../core/dialogs/toast/toast.service';
import { german, saveCsv } from '../core/media/files/csv';
import { HistoryStateService } from '../core/navigation/history-state.service';
import { NavigationService } from '../core/navigation/navigation.service';
import { isMissing } from '../core/platform/http/is-missing';
import { changingResource } from '../core/platform/changing-resource';
import { CalendarService } from '../core/resources/calendars/calendar.service';
import { UserService } from '../core/session/current-user/user.service';
import { PolicyHierarchyService } from '../core/session/rights/policy-hierarchy.service';
import type { Calendar } from '../model/calendars/calendar';
import { searchFor } from '../model/texts/comparing';
import { TargetType } from '../model/users/policy-rule';
import { Role } from '../model/users/role';
import { SearchFieldComponent } from '../staff-kit/search-field/search-field.component';
import { staffTable } from '../staff-kit/table/staff-table';
import type { TablePage } from '../staff-kit/table/table-page';

/** All calendars, page by page, and what can be done with each. */
@Component({
  selector: 'frontend-calendar-list',
  imports: [Button, DatePipe, SearchFieldComponent, staffTable],
  templateUrl: './calendar-list.component.html',
  styleUrl: './calendar-list.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CalendarListComponent {
  private readonly calendarService = inject(CalendarService);
  private readonly navigationService = inject(NavigationService);
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private readonly toastService = inject(ToastService);
  private readonly dialogs = inject(Dialogs);
  private readonly document = inject(DOCUMENT);
  private readonly gridId = inject(HistoryStateService).currentState.gridId;

  private readonly roles = toSignal(from(inject(UserService).getRoles()));
  /**
   * Until the roles have arrived the signal is undefined, which counts as not being a coordinator.
   */
  private readonly isCoordinator = computed(() => !!this.roles()?.includes(Role.Coordinator));
  protected readonly isRestrictedEditor = computed(() => this.policyHierarchyService.isRestrictedEditor);

  protected readonly page = signal<TablePage | undefined>(undefined);
  /**
   * The stream reads the page's fields without a check, so it relies on not being run while page
   * is still undefined.
   */
  protected readonly calendars = changingResource({
    params: () => this.page(),
    stream: ({ params: page }) => this.calendarService.getCalendars(page.page, page.pageSize, page.orderBy, page.orderDirection),
  });
  private readonly counted = changingResource({ stream: () => this.calendarService.getCalendarCount() });
  /**
   * Keeps the last known total while a new one is on its way, so that the table's paging doesn't
   * collapse for a moment. With 42 counted, a source that turns undefined still gives 42; before
   * the first answer it is 0. A real count of 0 is kept, since only a missing one falls back.
   */
  protected readonly calendarCount = linkedSignal<number | undefined, number>({
    source: () => (this.counted.hasValue() ? this.counted.value() : undefined),
    computation: (count, previous) => count ?? previous?.value ?? 0,
  });
  protected readonly selectedCalendars = signal<readonly Calendar[]>([]);

  protected readonly searchText = signal('');
  /** Searches the page that is shown. */
  protected readonly isFound = computed(() => {
    // Prepared once for each search text; the function returned then tests the name of one
    // calendar after another.
    const holds = searchFor(this.searchText());
    return ({ name }: Calendar) => holds(name);
  });

  /**
   * Entries that aren't allowed stay in the menu, disabled and struck through. Only the one for
   * rights is left out altogether, for everybody but coordinators.
   */
  protected readonly entriesOf = (calendar: Calendar): readonly MenuItem[] => {
    const entry = (label: string, icon: string, isAllowed: boolean, command: () => void): MenuItem => ({
      label,
      icon: `custom-icon-${icon}`,
      disabled: !isAllowed,
      style: isAllowed ? undefined : { 'text-decoration': 'line-through' },
      command,
    });
    const rights = entry('Berechtigung', 'policy-management', true, () => this.editPolicies(calendar));
    return [
      ...(this.isCoordinator() ? [rights] : []),
      entry('Bearbeiten', 'edit', this.canBeEdited(calendar), () => this.editCalendar(calendar)),
      entry('Löschen', 'delete', this.mayDo('Delete', calendar), () => this.deleteCalendar(calendar)),
    ];
  };

  protected search(text: string): void {
    this.searchText.set(text);
    // Typing only filters the rows already loaded. Emptying the field also fetches them anew, from
    // the first page.
    if (!text) this.reload();
  }

  protected canBeEdited(calendar: Calendar): boolean {
    return this.mayDo('Update', calendar);
  }

  protected addCalendar(): void {
    this.openDialog();
  }

  protected editCalendar(calendar: Calendar): void {
    // The right is checked here as well as in the menu, so any other way of calling this ends in a
    // warning instead of the dialog.
    if (this.canBeEdited(calendar)) this.openDialog(calendar);
    else this.toastService.warn('Bearbeitung nicht erlaubt', 'Sie dürfen diesen Kalender nicht bearbeiten');
  }

  protected showOverview({ id }: Calendar): void {
    void this.navigationService.navigateToCalendarEventManagement(id, this.gridId);
  }

  protected export(): void {
    // Exports the selected calendars, not the whole page. With nothing selected the file holds
    // just the titles. The order of the values in a row has to match that of the titles below.
    const rows = this.selectedCalendars().map(({ name, creatorName, createdAt, editorName, lastEditedAt }) => [
      name,
      creatorName,
      timeText(createdAt),
      editorName,
      timeText(lastEditedAt),
    ]);
    const titles = ['Kalendername', 'Ersteller', 'Erstellt am', 'Zuletzt bearbeitet von', 'Zuletzt bearbeitet am'];
    saveCsv(this.document, 'kalender.csv', [titles, ...rows], german);
  }

  private deleteCalendar({ id, name }: Calendar): void {
    const question =
      `Möchten Sie den Kalender "${name}" wirklich löschen?\n\n` +
      'Alle seine Termine gehen mit ihm verloren. Tasten, die ihn zeigen, bleiben dann leer.';
    // The request is made only when the confirmation emits; a dialog that completes without a
    // value deletes nothing.
    this.dialogs
      .confirm({ caption: 'Kalender löschen', description: question })
      .pipe(switchMap(() => this.calendarService.deleteCalendar(id)))
      .subscribe({
        next: () => this.reload(),
        error: (error: unknown) => {
          this.calendarService.handleHttpError(error);
          // The error is reported in either case, but only a calendar that is already gone makes
          // the shown rows outdated.
          if (isMissing(error)) this.reload(); // somebody else has deleted it
        },
      });
  }

  private editPolicies({ id, name }: Calendar): void {
    this.dialogs
      .open(
        () =>
          import('../editing/rights/calendar-policy-management-dialog.component').then((m) => m.CalendarPolicyManagementDialogComponent),
        { header: `Berechtigungen für Kalender ${name}`, data: { calendarId: id, calendarName: name } },
      )
      .subscribe();
  }

  /** A new calendar leads straight to its appointments. */
  private openDialog(calendar?: Calendar): void {
    // Without a calendar the dialog gets undefined as its data. A value from it opens that
    // calendar's appointments; completion reloads the list, even if no value came. The dialog's
    // code is loaded only when it is opened.
    this.dialogs
      .open<Calendar>(() => import('./calendar-dialog.component').then((m) => m.CalendarDialogComponent), {
        header: 'Kalender verwalten',
        width: '450px',
        data: { calendar },
      })
      .subscribe({ next: (created) => this.showOverview(created), complete: () => this.reload() });
  }

  private mayDo(action: 'Update' | 'Delete', { id }: Calendar): boolean {
    return this.policyHierarchyService.canUserDoAction(action, id, TargetType.Calendar);
  }

  /** From the first page. Rows that are there already keep the focus. */
  private reload(): void {
    // On page 1 the resource is asked to load again in place. On another page, or if it declines,
    // a new page object triggers the request instead: from page 3 the update gives page 1 with the
    // same size and order. A page that isn't set yet stays undefined, and only the total is
    // fetched.
    const isReloading = this.page()?.page === 1 && this.calendars.reload();
    if (!isReloading) this.page.update((page) => page && { ...page, page: 1 });
    this.counted.reload();
  }
}

/** As people here read their clocks. */
function timeText(date: string | undefined): string {
  // A missing date becomes an empty cell. For example, 2026-03-02T09:05:00 is written as
  // 02.03.2026 09:05.
  return date ? dayjs(date).format('DD.MM.YYYY HH:mm') : '';
}
