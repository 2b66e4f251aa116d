/*
 * Opens one protocol, reads it again from the service, loads its tasks and shows results and
 * interactions in tabs. open() sets the opened signal, on which the rest depends: the results
 * load, and the tab and the mark for changes start afresh. Grading goes through addPoints, which
 * raises the total without loading again; the parent hears of it when the dialog closes.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, linkedSignal, output, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { Tab, TabList, TabPanel, TabPanels, Tabs } from 'primeng/tabs';
import { catchError, map, of, switchMap } from 'rxjs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import type { TaskResult } from '../../model/tasks/task-result';
import { PanelLogService } from '../../page/panel-log.service';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { DialogComponent } from '../../shell/dialog/dialog.component';
import { TaskContentResultsDisplayComponent } from '../../tasks/results/task-content-results-display.component';
import { PageInteractionDisplayComponent } from './page-interaction-display.component';
import { ResultsLoader } from './results-loader';

interface OpenedLog {
  log: TaskResult;
  participantName: string;
  panelName: string;
}

/** Shows staff one participant's way through a panel: the results, and what was ticked and written. */
@Component({
  selector: 'frontend-multiple-choice-results-dialog',
  imports: [
    Button,
    DialogComponent,
    DialogFrameComponent,
    LoadedDirective,
    PageInteractionDisplayComponent,
    Tab,
    TabList,
    TabPanel,
    TabPanels,
    Tabs,
    TaskContentResultsDisplayComponent,
  ],
  templateUrl: './results-dialog.component.html',
  styleUrl: './results-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ResultsDialogComponent {
  private readonly panelLogService = inject(PanelLogService);
  private readonly resultsLoader = inject(ResultsLoader);
  private readonly toastService = inject(ToastService);

  /** The dialog was closed, and answers have been graded: whoever opens them anew must not grade them twice. */
  readonly logsChanged = output<void>();

  protected readonly opened = signal<OpenedLog | undefined>(undefined);
  /**
   * With nothing opened the params are undefined and nothing loads. If the protocol can't be read
   * anew, the one from the list takes its place, so its results can still be shown.
   */
  protected readonly results = rxResource({
    params: () => this.opened()?.log,
    // A colleague may have graded answers since the list was read.
    stream: ({ params: known }) =>
      this.panelLogService.getLogById(known.id).pipe(
        catchError(() => of(known)),
        switchMap((log) => this.resultsLoader.load(log).pipe(map((results) => ({ ...results, log })))),
      ),
  });
  /**
   * The protocol as it was read anew, which can differ from the one in opened.
   */
  private readonly log = computed(() => (this.results.hasValue() ? this.results.value().log : undefined));
  private readonly tasks = computed(() => (this.results.hasValue() ? this.results.value().tasks : []));
  protected readonly contents = computed(() => this.tasks().map(({ content }) => content));
  /** Each stands at the place of its content. */
  protected readonly records = computed(() => {
    // Mapped and never filtered: index 2 in each of the arrays belongs to contents()[2]. Leaving
    // out a single entry would shift the answers to other tasks.
    const records = this.tasks().map((task) => task.records);
    return {
      multipleChoiceData: records.map(({ multipleChoiceData }) => multipleChoiceData),
      orderingTaskData: records.map(({ orderingTaskData }) => orderingTaskData),
      categoryAssignmentTaskData: records.map(({ categoryAssignmentTaskData }) => categoryAssignmentTaskData),
      spotTheErrorsTaskData: records.map(({ spotTheErrorsTaskData }) => spotTheErrorsTaskData),
      labelingTaskData: records.map(({ labelingTaskData }) => labelingTaskData),
      h5pData: records.map(({ h5pData }) => h5pData),
    };
  });

  protected readonly openEndedQuestionLogs = linkedSignal(() => this.log()?.openEndedQuestionTextAnswers ?? []);
  /**
   * -1 means that no protocol is loaded, which keeps that apart from a real total of 0.
   */
  protected readonly totalPoints = linkedSignal(() => this.log()?.totalPoints ?? -1);
  /**
   * open() makes a new object each time, so this goes back to false even when the same protocol is
   * opened again.
   */
  protected readonly didLogsChange = linkedSignal({ source: this.opened, computation: () => false });
  protected readonly activeTab = linkedSignal({ source: this.opened, computation: () => 0 });

  constructor() {
    effect(() => {
      if (!this.results.hasValue()) return;
      // Tasks that couldn't be loaded still count as asked: with 0 loaded and 2 missing the sum is
      // 2, so the first tab stays and the error explains the gap.
      const { tasks, missing, log } = this.results.value();
      if (missing > 0) this.toastService.error('Ergebnisse unvollständig', 'Nicht alle Aufgaben konnten geladen werden.', 5000);
      // Nothing was asked: what was ticked and written is all there is.
      if (tasks.length + missing === 0 && log.pageInteractions.length) this.activeTab.set(1);
    });
  }

  /** @param participantName empty for somebody who is no longer known */
  open(log: TaskResult, participantName: string, panelName: string): void {
    // The name can come as an empty string, which || replaces and ?? would let through.
    this.opened.set({ log, participantName: participantName || 'Unbekannter Teilnehmer', panelName });
  }

  protected addPoints(points: number): void {
    // Adds to the total on hand: 3 points on 12 give 15.
    this.totalPoints.update((total) => total + points);
    this.didLogsChange.set(true);
  }

  protected close(): void {
    // Has to be read before opened is cleared, for that sets didLogsChange back to false and the
    // event would never be sent.
    const didLogsChange = this.didLogsChange();
    this.opened.set(undefined);
    if (didLogsChange) this.logsChanged.emit();
  }
}
