/*
 * Lists protocols page by page, filtered by participants, group and period, and starts what can be
 * done with them: showing results, exporting, certifying. The filter feeds both the page of
 * protocols and the count, so a change to it asks for both anew. Panel names are gathered as pages
 * load and are kept. An export takes the ticked protocols or, with none ticked, what the selection
 * dialog gives; PanelLogExport does the actual work.
 */
import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, signal, viewChild } from '@angular/core';
import { rxResource, takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import dayjs from 'dayjs';
import type { MenuItem } from 'primeng/api';
import { Button } from 'primeng/button';
import { Popover } from 'primeng/popover';
import { SplitButton } from 'primeng/splitbutton';
import { firstValueFrom, switchMap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { changingResource } from '../../core/platform/changing-resource';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { GroupService } from '../../core/resources/people/group.service';
import { UserKind } from '../../core/resources/people/user-kind';
import { UserManagementService } from '../../core/resources/people/user-management.service';
import type { Group } from '../../model/users/group';
import type { TaskResult } from '../../model/tasks/task-result';
import type { UserDetails } from '../../model/users/user-details';
import { compareNames } from '../../model/texts/comparing';
import { type LogSearch, PanelLogService } from '../../page/panel-log.service';
import { ChoiceListComponent } from '../../staff-kit/choice-list/choice-list.component';
import { PeriodPickerComponent } from '../../staff-kit/period-picker/period-picker.component';
import { staffTable } from '../../staff-kit/table/staff-table';
import { type TablePage, tablePage } from '../../staff-kit/table/table-page';
import { whenShownAgain } from '../../staff-kit/table/when-shown-again';
import { AvatarComponent } from '../../shell/avatar-menu/avatar.component';
import { hasResults, openEvaluations } from './log-evaluation';
import { type ExportKind, PanelLogExport } from './panel-log-export';
import { PanelLogSelectionDialogComponent } from './panel-log-selection-dialog.component';
import { logsOf, unlessAll } from './log-search';
import { PanelLogStatusPipe } from './panel-log-status.pipe';
import { ProgressDialogComponent } from './progress-dialog.component';
import { ResultsDialogComponent } from './results-dialog.component';

/** Services refuse an address with some hundred ids. */
const MANY = 100;

/** The protocols of participants: staff look at their results, grade them and take them along. */
@Component({
  selector: 'frontend-panel-log-list',
  imports: [
    AvatarComponent,
    Button,
    ChoiceListComponent,
    DatePipe,
    FormsModule,
    PanelLogSelectionDialogComponent,
    PanelLogStatusPipe,
    Popover,
    PeriodPickerComponent,
    ProgressDialogComponent,
    ResultsDialogComponent,
    SplitButton,
    staffTable,
  ],
  templateUrl: './panel-log-list.component.html',
  styleUrl: './panel-log-list.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PanelLogListComponent {
  private readonly panelLogService = inject(PanelLogService);
  private readonly panelLogExport = inject(PanelLogExport);
  private readonly userManagementService = inject(UserManagementService);
  private readonly groupService = inject(GroupService);
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly toast = inject(ToastService);

  /** None: all participants. */
  readonly displayStudentGroup = input<Group>();

  /**
   * On 22 March this gives 1 March, 0:00. Together with endTime it covers whole days, the current
   * one included.
   */
  protected readonly startTime = signal(dayjs().subtract(21, 'day').startOf('day').toDate());
  protected readonly endTime = signal(dayjs().endOf('day').toDate());
  /** Their ids; none: all. */
  protected readonly participantFilter = linkedSignal({ source: this.displayStudentGroup, computation: (): readonly string[] => [] });
  /**
   * Another group empties the ticks as well as the participant filter, so protocols ticked under
   * one group aren't exported under the next.
   */
  protected readonly selectedLogs = linkedSignal({ source: this.displayStudentGroup, computation: (): readonly TaskResult[] => [] });

  /** Whose protocols of which days: all but the page. */
  private readonly filter = computed(() => ({
    ...logsOf(this.participantFilter(), this.displayStudentGroup()),
    startTime: this.startTime(),
    endTime: this.endTime(),
  }));

  protected readonly page = tablePage(this.filter);
  protected readonly panelLogs = changingResource({
    params: () => this.page() && { filter: this.filter(), page: this.page()! },
    stream: ({ params: { filter, page } }) => this.panelLogService.getLogs(toSearch(filter, page)),
  });
  /**
   * Depends on the filter but not on the page, so turning a page doesn't count again.
   */
  private readonly found = changingResource({
    params: () => this.filter(),
    stream: ({ params }) => this.panelLogService.getLogCount(params),
  });
  /**
   * Keeps the last count while there is no new one: after 42, an undefined source still gives 42,
   * whereas a counted 0 is taken over, because ?? doesn't skip zero. Before the first answer it is
   * 0.
   */
  protected readonly panelLogCount = linkedSignal<number | undefined, number>({
    source: () => (this.found.hasValue() ? this.found.value() : undefined),
    computation: (count, previous) => count ?? previous?.value ?? 0,
  });
  /** Panels of former pages can still be among the ticked protocols. */
  protected readonly panelNames = signal<ReadonlyMap<number, string>>(new Map());

  protected readonly participants = rxResource({
    // The group is wrapped in an object because a resource with undefined params doesn't load, and
    // without a group all participants are wanted.
    params: () => ({ group: this.displayStudentGroup() }),
    stream: ({ params: { group } }) =>
      group ? this.groupService.getMember(group.id, UserKind.Student) : this.userManagementService.getAll(UserKind.Student),
    defaultValue: [],
  });
  /**
   * An empty list stands in while there is no value, so names come out empty and the rest of the
   * list goes on working.
   */
  private readonly knownParticipants = computed(() => (this.participants.hasValue() ? this.participants.value() : []));
  /**
   * map makes a new array, so sort doesn't reorder the one held by the resource.
   */
  protected readonly choice = computed(() =>
    this.knownParticipants()
      .map((participant) => ({ id: participant.id, name: fullName(participant) }))
      .sort((a, b) => compareNames(a.name, b.name)),
  );
  private readonly participantsById = computed(() => new Map(this.knownParticipants().map((participant) => [participant.id, participant])));

  /**
   * With 101 chosen participants the text about too many appears, with 100 still the general one.
   * MANY picks the wording here and doesn't stop the request.
   */
  protected readonly failure = computed(() =>
    this.participantFilter().length > MANY
      ? 'Die Protokolle so vieler einzelner Teilnehmer konnten nicht geladen werden. Wählen Sie bitte weniger aus, oder alle.'
      : 'Die Protokolle konnten nicht geladen werden.',
  );

  /** What stands in the field before it is applied. */
  protected readonly chosenParticipants = linkedSignal(() => this.participantFilter());

  private readonly resultsDialog = viewChild.required(ResultsDialogComponent);
  private readonly selectionDialog = viewChild.required(PanelLogSelectionDialogComponent);

  protected readonly export = action((kind: ExportKind) => this.exportLogs(kind), {
    failure: 'Die Protokolle konnten nicht exportiert werden.',
  });
  private readonly exportOne = action((log: TaskResult, kind: ExportKind) => this.panelLogExport.exportChosen([log], kind, this.names()), {
    failure: 'Das Protokoll konnte nicht exportiert werden.',
  });
  private readonly createCertificates = action(
    (logs: readonly TaskResult[]) => this.panelLogExport.createCertificates(logs, this.names()),
    { failure: 'Die Bescheinigungen konnten nicht erstellt werden.' },
  );

  protected readonly exportMenu: MenuItem[] = [
    { label: 'Übersicht (CSV)', command: () => this.export.run('CSV') },
    { label: 'Teilnehmerprotokoll (PDF)', command: () => this.export.run('PDF') },
    { label: 'Bescheinigung', command: () => this.certifySelected() },
  ];

  constructor() {
    // The table renews its rows. They may be of people who have come meanwhile.
    let today = this.endTime();
    whenShownAgain(() => {
      // Left open overnight, the list would hide today's.
      const now = dayjs().endOf('day').toDate();
      // The end moves on if it still is the end of the day remembered last. Opened on the 5th and
      // shown again on the 6th, it goes to the 6th, 23:59:59.999; an end that staff have set to
      // the 3rd stays.
      if (this.endTime().getTime() === today.getTime() && now > today) this.endTime.set(now);
      today = now;
      this.found.reload();
      this.participants.reload();
    });
    // When the protocols change, switchMap drops a name request still under way; PanelLogExport
    // fetches names that are missing later. New names are laid over the known ones, so an id that
    // comes again takes the newer name.
    toObservable(computed(() => (this.panelLogs.hasValue() ? this.panelLogs.value() : [])))
      .pipe(
        switchMap((logs) => this.panelLogService.getPanelNamesFromPanelLogs(logs)),
        takeUntilDestroyed(),
      )
      .subscribe((names) => this.panelNames.update((known) => new Map([...known, ...names])));
  }

  /**
   * The draft in chosenParticipants takes effect here. Choosing everybody becomes an empty list,
   * which means all, and keeps the request from carrying every id.
   */
  protected applyParticipants(): void {
    this.participantFilter.set(unlessAll(this.chosenParticipants(), this.choice()));
  }

  protected participantOf({ participantId }: TaskResult): UserDetails | undefined {
    return this.participantsById().get(participantId);
  }

  /**
   * Empty for somebody who isn't among the loaded participants; the results dialog puts its own
   * text in that place.
   */
  protected nameOf(log: TaskResult): string {
    const participant = this.participantOf(log);
    return participant ? fullName(participant) : '';
  }

  protected pictureOf({ picturePath }: UserDetails): string | undefined {
    return picturePath ? `${this.coreHttpService.PictureUrl}/${picturePath}` : undefined;
  }

  protected resultOf(log: TaskResult): { text: string; color?: string } {
    // Open tasks come first, because the percentage isn't final until they are graded. A total of
    // 0 points is then told apart from a result of 0%. A result of 66.5 is shown as 67%, while its
    // colour comes from the unrounded value.
    const open = openEvaluations(log);
    if (open === 1) return { text: '1 Aufgabe muss noch ausgewertet werden' };
    if (open > 1) return { text: `${open} Aufgaben müssen noch ausgewertet werden` };
    if (log.totalPoints === 0) return { text: 'Keine Aufgabe' };
    return { text: `${Math.round(log.result)}%`, color: this.panelLogService.getColorForResult(log.result) };
  }

  protected showResults(log: TaskResult): void {
    if (hasResults(log)) this.resultsDialog().open(log, this.nameOf(log), this.panelNames().get(log.panelId) ?? '');
  }

  /**
   * As an arrow function it keeps its this when handed on as a value. The entries act on the given
   * log and leave the ticked ones alone.
   */
  protected readonly entriesOf = (log: TaskResult): MenuItem[] => [
    { label: 'Ergebnisse', icon: 'custom-icon-visibility', disabled: !hasResults(log), command: () => this.showResults(log) },
    { label: 'Übersicht (CSV)', icon: 'custom-icon-upload', command: () => this.exportOne.run(log, 'CSV') },
    { label: 'Teilnehmerprotokoll (PDF)', icon: 'custom-icon-upload', command: () => this.exportOne.run(log, 'PDF') },
    { label: 'Bescheinigung', icon: 'custom-icon-assignment-turned-in', command: () => this.createCertificates.run([log]) },
  ];

  private async exportLogs(kind: ExportKind): Promise<void> {
    const selected = this.selectedLogs();
    // Ticked protocols take the strict way, where one unevaluated protocol refuses them all. Those
    // from the dialog go through exportFound, which leaves such protocols out.
    if (selected.length) return this.panelLogExport.exportChosen(selected, kind, this.names());
    // Cancelling gives an empty list, with which exportFound neither warns nor exports.
    const found = await firstValueFrom(this.selectionDialog().open());
    return this.panelLogExport.exportFound(found, kind, this.names());
  }

  /**
   * Unlike the export, this doesn't fall back on the selection dialog: without ticks there is just
   * a warning.
   */
  private certifySelected(): void {
    const selected = this.selectedLogs();
    if (selected.length) this.createCertificates.run(selected);
    else this.toast.warn('Keine Protokolle ausgewählt', 'Es wurden keine Protokolle ausgewählt');
  }

  private names() {
    return { participants: this.knownParticipants(), panelNames: this.panelNames() };
  }
}

/** The service sorts by the time of creation. */
function toSearch(filter: LogSearch, page: TablePage): LogSearch {
  // Page values are spread last and win over equal keys of the filter. A sort by startedAt goes
  // out as creationTime, another column under its own name.
  return { ...filter, ...page, orderBy: page.orderBy === 'startedAt' ? 'creationTime' : page.orderBy };
}

function fullName({ firstName, lastName }: UserDetails): string {
  return `${firstName} ${lastName}`;
}
