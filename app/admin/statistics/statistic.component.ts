/*
 * Shows how often a board's panels were clicked in a range of days, and opens the dialog that
 * resets such figures. Each evaluation goes through one subject: the first on creation, later ones
 * by button, after the reset dialog or from its late callback. A run takes a snapshot of board,
 * range and sublevels, fetches the board's name, then the counts, then the frequencies. The
 * results are stored together with the question they answer, so they stay tied to it when the
 * inputs change.
 */
import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import dayjs from 'dayjs';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Tab, TabList, TabPanel, TabPanels, Tabs } from 'primeng/tabs';
import { Tooltip } from 'primeng/tooltip';
import { EMPTY, type Observable, Subject, catchError, concat, defer, finalize, switchMap, tap } from 'rxjs';
import { GridService } from '../../core/boards/grid.service';
import { Dialogs } from '../../core/dialogs/dialogs';
import { focusKeeper } from '../../core/dialogs/focus-return';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { AdminService } from '../../core/resources/administration/admin.service';
import { SessionKeys } from '../../core/session/identity/session-keys';
import { GridSelectorComponent } from '../../editing/grid-selector/grid-selector.component';
import { LoadStateComponent } from '../../shell/loading/load-state.component';
import { PeriodPickerComponent } from '../../staff-kit/period-picker/period-picker.component';
import { AdminScreenComponent } from '../../staff-kit/screen/admin-screen.component';
import { wayBackToBoard } from '../../staff-kit/screen/way-back-to-board';
import { SwitchRowComponent } from '../../staff-kit/switch-row.component';
import { BoardNameService } from './board-name.service';
import { ClickCountComponent } from './click-count.component';
import type { ClickRate, CountedClicks, Question } from './click-figures';
import { ClickRateComponent } from './click-rate.component';
import type { StatisticResetData } from './statistic-reset-dialog.component';

/** How often the panels of a board are touched, and when. */
@Component({
  selector: 'frontend-statistic',
  imports: [
    AdminScreenComponent,
    Button,
    ClickCountComponent,
    ClickRateComponent,
    GridSelectorComponent,
    InputText,
    LoadStateComponent,
    PeriodPickerComponent,
    SwitchRowComponent,
    Tab,
    TabList,
    TabPanel,
    TabPanels,
    Tabs,
    Tooltip,
  ],
  templateUrl: './statistic.component.html',
  styleUrl: './statistic.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StatisticComponent {
  private readonly adminService = inject(AdminService);
  private readonly boardNameService = inject(BoardNameService);
  private readonly dialogs = inject(Dialogs);
  private readonly toastService = inject(ToastService);

  protected readonly leave = wayBackToBoard();
  /** Where people were last; nothing after a reload. Then the tab still knows the way back. */
  private readonly latestGrid = toSignal(inject(GridService).getLatestGridInfo());
  /**
   * The tab's stored id counts as long as the service has given no board. With nothing stored,
   * `Number(null)` is 0 and the maximum makes it board 1. A board chosen by hand holds until the
   * service reports another one.
   */
  protected readonly gridId = linkedSignal(() => Math.max(1, this.latestGrid()?.id ?? Number(sessionStorage.getItem(SessionKeys.GridId))));
  protected readonly gridName = signal('');
  /**
   * Seven days back from midnight up to the end of today makes eight calendar days: opened on a
   * Wednesday, it starts with the Wednesday before.
   */
  protected readonly datetimeStart = signal(dayjs().subtract(7, 'day').startOf('day').toDate());
  protected readonly datetimeEnd = signal(dayjs().endOf('day').toDate());
  protected readonly considerSublevel = signal(false);

  protected readonly loading = signal(false);
  private readonly hasFailed = signal(false);
  /** In place of figures. */
  protected readonly absence = computed(() => {
    // Loading goes first, and failure before emptiness, because a failed request also leaves no
    // figures and mustn't pass for a board without clicks.
    if (this.loading()) return { state: 'loading', text: '' } as const;
    if (this.hasFailed()) return { state: 'failed', text: 'Die Statistik konnte nicht geladen werden.' } as const;
    return { state: 'empty', text: 'Keine Daten vorhanden' } as const;
  });
  private readonly keepFocus = focusKeeper();
  protected readonly counted = signal<CountedClicks | undefined>(undefined);
  protected readonly rate = signal<ClickRate | undefined>(undefined);
  private readonly evaluate$ = new Subject<void>();

  protected readonly gridSelector = viewChild.required(GridSelectorComponent);

  constructor() {
    // The last question counts: figures that are on their way when something is reset are old.
    this.evaluate$
      .pipe(
        switchMap(() => this.evaluate()),
        takeUntilDestroyed(),
      )
      .subscribe();
    // Has to come after the subscription: a plain subject doesn't repeat what was sent before
    // somebody listened, so the first evaluation would be lost.
    this.onEvaluateClick();
  }

  protected onEvaluateClick(): void {
    this.evaluate$.next();
  }

  protected openReset(): void {
    // The two date signals are handed over themselves, not their values, so the dialog can set
    // this screen's range. Board and sublevels are passed as they are now.
    const data: StatisticResetData = {
      gridId: this.gridId(),
      considerSublevel: this.considerSublevel(),
      datetimeStart: this.datetimeStart,
      datetimeEnd: this.datetimeEnd,
      deletedLater: () => this.onEvaluateClick(),
    };
    // The dialog's code is loaded only when it is opened. Its end starts a new evaluation, whether
    // or not something was deleted.
    this.dialogs
      .open(() => import('./statistic-reset-dialog.component').then((m) => m.StatisticResetDialogComponent), {
        header: 'Statistik für Taste zurücksetzen',
        width: 'max(24vw, min(95vw, 36rem))',
        height: 'max(35vw, min(95vh, 34rem))',
        data,
      })
      .subscribe({ complete: () => this.onEvaluateClick() });
  }

  private evaluate(): Observable<unknown> {
    // Read once at the start, so that both requests and the stored question agree even if somebody
    // changes the inputs meanwhile.
    const [gridId, considerSublevel, start, end] = [this.gridId(), this.considerSublevel(), this.datetimeStart(), this.datetimeEnd()];
    // When a run replaces another, `switchMap` first unsubscribes the old one, whose `finalize`
    // sets this to false, and only then calls this method. So it ends up true for the new run.
    this.loading.set(true);
    this.hasFailed.set(false);
    return this.boardNameService.getGridName(gridId).pipe(
      tap((gridName) => this.gridId() === gridId && this.gridName.set(gridName)),
      switchMap((gridName) => this.load({ gridId, gridName, considerSublevel, start, end })),
      catchError((error: unknown) => {
        // Errors end here, inside the inner stream. If one reached the subject's subscription,
        // that would be over and no later click would evaluate anything.
        const detail = 'Statistik konnte aufgrund eines Fehlers nicht geladen werden';
        this.hasFailed.set(true);
        this.toastService.error('Ladevorgang fehlgeschlagen', detail, 3000, error);
        return EMPTY;
      }),
      finalize(() => this.loading.set(false)),
      this.keepFocus(),
    );
  }

  private load(question: Question): Observable<unknown> {
    const { gridId, considerSublevel, start, end } = question;
    // `defer` puts off the call itself. A method that returns a promise starts its request when
    // called, so without this both would run at once.
    const clicks$ = defer(() => this.adminService.getAllClicksStatics(gridId, considerSublevel, start, end));
    const frequencies$ = defer(() => this.adminService.getAllClicks(gridId, considerSublevel, start, end));
    // The frequencies are asked for only after the counts have completed; if the counts fail, they
    // aren't asked for at all.
    return concat(
      clicks$.pipe(
        tap((records) => {
          // Sorts a copy, the most clicked first, so the received list keeps its order: counts of
          // 3, 9 and 5 become 9, 5, 3.
          const clicks = [...records].sort((a, b) => b.clickCountTotal - a.clickCountTotal);
          // An empty answer is stored as undefined, just as before the first answer, so there is
          // one way to say that there are no figures.
          this.counted.set(clicks.length ? { question, clicks } : undefined);
        }),
      ),
      frequencies$.pipe(tap((frequencies) => this.rate.set(frequencies.length ? { question, frequencies } : undefined))),
    );
  }
}
