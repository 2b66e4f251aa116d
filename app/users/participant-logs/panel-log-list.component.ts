import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, DOCUMENT, computed, inject, input, linkedSignal, signal, viewChild } from '@angular/core';
import { rxResource, takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import dayjs from 'dayjs';
import type { MenuItem } from 'primeng/api';
import { Button } from 'primeng/button';
import { DatePicker } from 'primeng/datepicker';
import { MultiSelect } from 'primeng/multiselect';
import { Popover } from 'primeng/popover';
import { SplitButton } from 'primeng/splitbutton';
import { type TableLazyLoadEvent, TableModule } from 'primeng/table';
import { EMPTY, type Observable, catchError, debounceTime, firstValueFrom, fromEvent, switchMap, tap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { GroupService } from '../../core/resources/people/group.service';
import { UserKind } from '../../core/resources/people/user-kind';
import { UserManagementService } from '../../core/resources/people/user-management.service';
import type { Group } from '../../model/users/group';
import type { TaskResult } from '../../model/tasks/task-result';
import type { UserDetails } from '../../model/users/user-details';
import { type LogSearch, PanelLogService } from '../../page/panel-log.service';
import { ContextMenus } from '../../shell/admin/context-menu/context-menus';
import { MenuRequestDirective } from '../../shell/admin/context-menu/menu-request.directive';
import { AvatarComponent } from '../../shell/avatar-menu/avatar.component';
import { hasResults, openEvaluations } from './log-evaluation';
import { type ExportKind, PanelLogExport } from './panel-log-export';
import { PanelLogSelectionDialogComponent } from './panel-log-selection-dialog.component';
import { PanelLogStatusPipe } from './panel-log-status.pipe';
import { ProgressDialogComponent } from './progress-dialog.component';
import { ResultsDialogComponent } from './results-dialog.component';

/** The protocols of participants: staff look at their results, grade them and take them along. */
@Component({
  selector: 'frontend-panel-log-list',
  imports: [
    AvatarComponent,
    Button,
    DatePicker,
    DatePipe,
    FormsModule,
    MenuRequestDirective,
    MultiSelect,
    PanelLogSelectionDialogComponent,
    PanelLogStatusPipe,
    Popover,
    ProgressDialogComponent,
    ResultsDialogComponent,
    SplitButton,
    TableModule,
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
  private readonly contextMenus = inject(ContextMenus);
  private readonly toast = inject(ToastService);
  private readonly window = inject(DOCUMENT).defaultView!;

  /** None: all participants. */
  readonly displayStudentGroup = input<Group>();

  protected readonly startTime = signal(dayjs().subtract(21, 'day').startOf('day').toDate());
  protected readonly endTime = signal(dayjs().endOf('day').toDate());
  protected readonly participantFilter = linkedSignal({ source: this.displayStudentGroup, computation: (): UserDetails[] => [] });
  protected readonly selectedLogs = linkedSignal({ source: this.displayStudentGroup, computation: (): TaskResult[] => [] });

  private readonly windowHeight = signal(this.window.innerHeight);
  private readonly fittingRows = computed(() => Math.max(1, Math.floor((this.windowHeight() - 390) / 58)));
  protected readonly rowsPerPageOptions = computed(() => [1, 2, 3].map((pages) => pages * this.fittingRows()));
  protected readonly tableRowCount = linkedSignal(() => this.fittingRows());
  private readonly sort = signal({ orderBy: 'startedAt', orderDirection: 'desc' });

  /** Whose protocols of which days: all but the page. */
  private readonly filter = computed((): LogSearch => {
    const people = this.participantFilter().map(({ id }) => id);
    const group = this.displayStudentGroup();
    return {
      userType: 'student',
      users: people.length ? people : undefined,
      groups: !people.length && group ? [group.id] : undefined,
      startTime: this.startTime(),
      endTime: dayjs(this.endTime()).endOf('day').toDate(),
    };
  });
  protected readonly firstRow = linkedSignal({ source: this.filter, computation: () => 0 });

  /** Becomes another one when the protocols have changed. */
  private readonly version = signal(0);
  protected readonly panelLogs = signal<TaskResult[]>([]);
  protected readonly panelLogCount = signal(-1);
  protected readonly panelNames = signal<ReadonlyMap<number, string>>(new Map());
  protected readonly isLoading = signal(true);

  protected readonly participants = rxResource({
    params: () => ({ group: this.displayStudentGroup() }),
    stream: ({ params: { group } }) =>
      group ? this.groupService.getMember(group.id, UserKind.Student) : this.userManagementService.getAll(UserKind.Student),
    defaultValue: [],
  });
  private readonly knownParticipants = computed(() => (this.participants.hasValue() ? this.participants.value() : []));
  protected readonly choice = computed(() => this.knownParticipants().map((participant) => ({ participant, name: fullName(participant) })));
  private readonly participantsById = computed(() => new Map(this.knownParticipants().map((participant) => [participant.id, participant])));

  /** What stands in the field before it is applied. */
  protected readonly chosenParticipants = linkedSignal(() => [...this.participantFilter()]);
  protected readonly chosenNames = computed(() =>
    this.chosenParticipants()
      .map((participant) => `${fullName(participant)}, `)
      .join(''),
  );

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
    fromEvent(this.window, 'resize')
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.windowHeight.set(this.window.innerHeight));

    const counted = computed(() => ({ filter: this.filter(), version: this.version() }));
    toObservable(counted)
      .pipe(
        switchMap(({ filter }) => this.keepWhatIsShown(this.panelLogService.getLogCount(filter))),
        takeUntilDestroyed(),
      )
      .subscribe((count) => this.panelLogCount.set(count));

    const shown = computed(() => ({ ...counted(), first: this.firstRow(), rows: this.tableRowCount(), sort: this.sort() }));
    toObservable(shown)
      .pipe(
        // The window's border is being dragged, or the table tells its page once more.
        debounceTime(20),
        tap(() => this.isLoading.set(true)),
        switchMap(({ filter, first, rows, sort }) =>
          this.keepWhatIsShown(this.panelLogService.getLogs({ ...filter, ...sort, page: Math.floor(first / rows) + 1, pageSize: rows })),
        ),
        tap((logs) => {
          this.panelLogs.set(logs);
          this.isLoading.set(false);
        }),
        switchMap((logs) => this.keepWhatIsShown(this.panelLogService.getPanelNamesFromPanelLogs(logs))),
        takeUntilDestroyed(),
      )
      .subscribe((names) => this.panelNames.update((known) => new Map([...known, ...names])));
  }

  protected onLazyLoad({ first, rows, sortField, sortOrder }: TableLazyLoadEvent): void {
    this.tableRowCount.set(rows || 1);
    this.firstRow.set(first ?? 0);
    const field = typeof sortField === 'string' ? sortField : 'startedAt';
    const sort = { orderBy: field === 'startedAt' ? 'creationTime' : field, orderDirection: sortOrder === 1 ? 'asc' : 'desc' };
    if (sort.orderBy !== this.sort().orderBy || sort.orderDirection !== this.sort().orderDirection) this.sort.set(sort);
  }

  protected participantOf({ participantId }: TaskResult): UserDetails | undefined {
    return this.participantsById().get(participantId);
  }

  protected nameOf(log: TaskResult): string {
    const participant = this.participantOf(log);
    return participant ? fullName(participant) : '';
  }

  protected pictureOf({ picturePath }: UserDetails): string | undefined {
    return picturePath ? `${this.coreHttpService.PictureUrl}/${picturePath}` : undefined;
  }

  protected resultOf(log: TaskResult): { text: string; color?: string } {
    const open = openEvaluations(log);
    if (open === 1) return { text: '1 Aufgabe muss noch ausgewertet werden' };
    if (open > 1) return { text: `${open} Aufgaben müssen noch ausgewertet werden` };
    if (log.totalPoints === 0) return { text: 'Keine Aufgabe' };
    return { text: `${Math.round(log.result)}%`, color: this.panelLogService.getColorForResult(log.result) };
  }

  protected showResults(log: TaskResult): void {
    if (hasResults(log)) this.resultsDialog().open(log, this.nameOf(log), this.panelNames().get(log.panelId) ?? '');
  }

  protected reload(): void {
    this.version.update((version) => version + 1);
  }

  protected openMenu(event: MouseEvent, log: TaskResult): void {
    this.contextMenus.open(event, [
      { label: 'Übersicht (CSV)', icon: 'custom-icon-upload', command: () => this.exportOne.run(log, 'CSV') },
      { label: 'Teilnehmerprotokoll (PDF)', icon: 'custom-icon-upload', command: () => this.exportOne.run(log, 'PDF') },
      { label: 'Bescheinigung', icon: 'custom-icon-assignment-turned-in', command: () => this.createCertificates.run([log]) },
    ]);
  }

  private async exportLogs(kind: ExportKind): Promise<void> {
    const selected = this.selectedLogs();
    if (selected.length) return this.panelLogExport.exportChosen(selected, kind, this.names());
    const found = await firstValueFrom(this.selectionDialog().open());
    return this.panelLogExport.exportFound(found, kind, this.names());
  }

  private certifySelected(): void {
    const selected = this.selectedLogs();
    if (selected.length) this.createCertificates.run(selected);
    else this.toast.warn('Keine Protokolle ausgewählt', 'Es wurden keine Protokolle ausgewählt');
  }

  private names() {
    return { participants: this.knownParticipants(), panelNames: this.panelNames() };
  }

  /** A list that can't be had now is asked for with the next change; until then people go on reading. */
  private keepWhatIsShown<T>(answer: Observable<T>): Observable<T> {
    return answer.pipe(
      catchError((error: unknown) => {
        console.error('The protocols could not be loaded', error);
        this.isLoading.set(false);
        return EMPTY;
      }),
    );
  }
}

function fullName({ firstName, lastName }: UserDetails): string {
  return `${firstName} ${lastName}`;
}
