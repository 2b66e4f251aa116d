/*
 * Lets staff follow the participants of a path and set or reset the progress of its units. The
 * participants are read for the monitored path, placed on whichever path is on show, and from
 * there feed both the counts in the graph and the list beside it. Opening a path within the path
 * pushes it onto a stack, and the breadcrumbs cut that stack back. The selected unit decides what
 * a row of the list tells: where somebody stands, or how far he is in that unit. Changes run
 * through a dialog for choosing participants and end with reading the participants anew.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, linkedSignal, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import type { MenuItem } from 'primeng/api';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { type Observable, catchError, defaultIfEmpty, filter, forkJoin, map, of, switchMap, tap, throwError } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { changingResource } from '../../core/platform/changing-resource';
import { LearningPathService } from '../../core/resources/learning-paths/learning-path.service';
import { LearningProgressService } from '../../core/resources/learning-paths/learning-progress.service';
import type { LearningPath } from '../../model/learning-paths/learning-path';
import type { PathParticipantProgress } from '../../model/learning-paths/path-participant-progress';
import { compareNames, searchFor } from '../../model/texts/comparing';
import { ContextMenus } from '../../staff-kit/context-menu/context-menus';
import { ScrollbarComponent } from '../../shell/scrollbar/scrollbar.component';
import type { FlowParticipant } from '../graph/flow-nodes';
import { LearningPathFlowGraphComponent } from '../graph/learning-path-flow-graph.component';
import { ParticipantPositions, completion, notStarted } from './participant-positions';
import { SelectStudentsDialogUtility } from './select-students-dialog-utility';

/** One row of the list of participants. */
interface ParticipantEntry {
  readonly studentGuid: string;
  readonly displayName: string;
  /** Where he stands; with a unit selected, that unit. */
  readonly unitId: number;
  /**
   * Left blank while a unit is selected, as it would be the same in each row.
   */
  readonly unitName: string;
  readonly completed: boolean;
  /**
   * Absent when there is no progress to show; 0 is a value of its own, and the menu tells the two
   * apart.
   */
  readonly viewedPercent?: number;
  readonly scorePercent?: number;
  readonly locked: boolean;
}

/** Staff see where everybody stands on a path, and decide what counts as done. */
@Component({
  selector: 'learningpath-path-monitoring',
  imports: [Button, InputText, LearningPathFlowGraphComponent, ScrollbarComponent],
  templateUrl: './path-monitoring.component.html',
  styleUrl: './path-monitoring.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PathMonitoringComponent {
  private readonly learningPathService = inject(LearningPathService);
  private readonly progressService = inject(LearningProgressService);
  private readonly selectStudentsDialogUtility = inject(SelectStudentsDialogUtility);
  private readonly contextMenus = inject(ContextMenus);
  private readonly toastService = inject(ToastService);

  readonly learningPath = input.required<LearningPath>();
  readonly open = input(false);

  /** The same path may be read anew while staff look at it. */
  private readonly pathId = computed(() => this.learningPath().id);
  /** The paths opened within the monitored one, the innermost last. */
  private readonly pathStack = linkedSignal<number, readonly LearningPath[]>({ source: this.pathId, computation: () => [] });
  /**
   * With an empty stack, at(-1) is undefined and the monitored path itself is on show.
   */
  protected readonly currentPath = computed(() => this.pathStack().at(-1) ?? this.learningPath());
  /**
   * The monitored path gets index -1 and the stack starts at 0, so an index + 1 is the number of
   * stacked paths to keep.
   */
  protected readonly breadcrumbs = computed(() =>
    [this.learningPath(), ...this.pathStack()].map(({ name }, index) => ({ name, index: index - 1 })),
  );

  protected readonly completion = completion;
  /**
   * Completion has the id 0 and can be selected too. Compare with undefined; a test for truth
   * would take it for no selection.
   */
  protected readonly selectedUnitId = signal<number | undefined>(undefined);
  protected readonly searchTerm = signal('');
  protected readonly includeAll = signal(false);

  protected readonly participants = changingResource({
    // Nothing is requested while the view is closed. Opening it or switching includeAll changes
    // the params and reads the list.
    params: () => (this.open() ? { pathId: this.pathId(), includeAll: this.includeAll() } : undefined),
    stream: ({ params: { pathId, includeAll } }) =>
      this.progressService.getPathParticipants(pathId, includeAll).pipe(this.tellFailure('Die Teilnehmer konnten nicht geladen werden.')),
  });
  /**
   * Without an answer, or after a failure, the list is empty, so that what is computed from it
   * needn't ask about the state of the request.
   */
  private readonly pathParticipants = computed(() => (this.participants.hasValue() ? this.participants.value() : []));

  private readonly subPaths = rxResource({
    params: () => {
      // A path without others in it leaves ids empty, and the request for all learning paths is
      // spared.
      const ids = this.learningPath().units.flatMap((unit) => (unit.referenceType === 'learningpath' ? Number(unit.referenceId) : []));
      return this.open() && ids.length ? ids : undefined;
    },
    stream: ({ params: ids }) =>
      this.learningPathService.getLearningPaths().pipe(
        map((paths) => paths.filter(({ id }) => ids.includes(id))),
        this.tellFailure('Die untergeordneten Lernpfade konnten nicht geladen werden.'),
      ),
  });
  /**
   * Later entries win when an id occurs twice, so the path on show comes last. It is also listed
   * because subPaths holds just the paths directly within the monitored one, not those opened
   * further down.
   */
  private readonly combinedUnitNameMap = computed(() => {
    const subPaths = this.subPaths.hasValue() ? this.subPaths.value() : [];
    return new Map([this.learningPath(), ...subPaths, this.currentPath()].flatMap(({ units }) => units.map(({ id, name }) => [id, name])));
  });

  /**
   * Order and successors are worked out once for each path on show and then used for all
   * participants.
   */
  private readonly positions = computed(() => new ParticipantPositions(this.currentPath()));
  /**
   * Both are the same object as long as the stack is empty. Only then does a completed path put
   * somebody at completion; further down, his progress in the units on show decides.
   */
  private readonly placedParticipants = computed(() =>
    this.pathParticipants().map((participant) => ({
      participant,
      position: this.positions().positionOf(participant, this.currentPath() === this.learningPath()),
    })),
  );
  protected readonly participantCounts = computed(() => {
    const counts = new Map<number, FlowParticipant[]>();
    for (const { participant, position } of this.placedParticipants()) {
      // Whoever hasn't started has no place in the graph and is left out. Positions 2, 2 and -1
      // give one entry, for unit 2, with two participants. Those at completion are kept under 0.
      if (position !== notStarted) counts.set(position, [...(counts.get(position) ?? []), participant]);
    }
    return counts;
  });

  /**
   * Everybody is in this list, also those who haven't started. The array that map() makes is new,
   * so sorting it in place leaves the placed participants as they are.
   */
  private readonly participantList = computed(() => {
    const selected = this.selectedUnitId();
    return this.placedParticipants()
      .map(({ participant, position }) =>
        selected === undefined ? this.currentPositionEntry(participant, position) : this.selectedUnitEntry(participant, selected),
      )
      .sort((a, b) => compareNames(a.displayName, b.displayName));
  });
  protected readonly filteredParticipantList = computed(() => {
    const isFound = searchFor(this.searchTerm());
    return this.participantList().filter(({ displayName }) => isFound(displayName));
  });
  /**
   * Completion is no unit of the path and needs its own name. Without a selection no unit matches,
   * and the result is undefined.
   */
  protected readonly selectedName = computed(() => {
    const selected = this.selectedUnitId();
    if (selected === completion) return 'Abgeschlossen';
    return this.currentPath().units.find(({ id }) => id === selected)?.name;
  });

  private readonly setting = action((unitId: number, students: ParticipantEntry[]) => this.setProgress(unitId, students), {
    failure: { summary: 'Fehler beim Setzen ders Fortschritts', detail: 'Der Fortschritt konnte nicht gesetzt werden' },
    done: (count) => this.toastService.success('Fortschritt gesetzt', `Fortschritt der Lerneinheit wurde für ${count} Teilnehmer gesetzt`),
  });
  private readonly resetting = action((unitId: number, students: ParticipantEntry[]) => this.resetProgress(unitId, students), {
    failure: { summary: 'Fehler beim Zurücksetzen ders Fortschritts', detail: 'Der Fortschritt konnte nicht zurückgesetzt werden' },
    done: (count) =>
      this.toastService.success('Fortschritt zurückgesetzt', `Fortschritt der Lerneinheit wurde für ${count} Teilnehmer zurückgesetzt`),
  });

  constructor() {
    // Whoever looks after nobody in particular wants to see all.
    const firstAnswer = effect(() => {
      // An empty list is an answer too; while the request runs or after it has failed, the effect
      // goes on waiting.
      if (!this.participants.hasValue()) return;
      // This changes the params above and thereby reads the list a second time, now with
      // everybody.
      if (!this.participants.value().length) this.includeAll.set(true);
      // Just the first answer counts. If the effect lived on, staff who switch back to their own
      // empty list would be thrown out of it again.
      firstAnswer.destroy();
    });
  }

  protected refresh(): void {
    this.participants.reload();
  }

  /** A second click on the same unit takes the selection away. */
  protected toggle(unitId: number): void {
    this.selectedUnitId.update((selected) => (selected === unitId ? undefined : unitId));
  }

  protected openSubPath(pathId: number): void {
    // The stack is replaced and not changed in place, so the same array after the answer means
    // that nobody has moved in between. A breadcrumb or another monitored path each make a new
    // one.
    const stack = this.pathStack();
    this.learningPathService
      .getLearningPaths()
      .pipe(this.tellFailure('Die untergeordneten Lernpfade konnten nicht geladen werden.'))
      .subscribe({
        next: (paths) => {
          const path = paths.find(({ id }) => id === pathId);
          if (!path || this.pathStack() !== stack) return; // somebody has gone on meanwhile
          this.pathStack.set([...stack, path]);
          // The selection belongs to the path that was on show; its id need not exist in the one
          // just opened.
          this.selectedUnitId.set(undefined);
        },
        error: () => undefined, // told above
      });
  }

  protected navigateToBreadcrumb(index: number): void {
    this.selectedUnitId.set(undefined);
    // Index -1 keeps nothing and leads back to the monitored path; index 0 keeps the first opened
    // path.
    this.pathStack.update((stack) => stack.slice(0, index + 1));
  }

  protected openMenu({ nodeId, event }: { nodeId: number; event: MouseEvent }): void {
    // Has to come before the items are built. They are drawn from the list, which tells the
    // progress in this unit only once it is selected; otherwise its rows carry no percentages and
    // nobody would count as begun.
    this.selectedUnitId.set(nodeId);
    this.contextMenus.open(event, this.flowGraphContextMenuItems(nodeId));
  }

  private flowGraphContextMenuItems(unitId: number): MenuItem[] {
    const unit = this.currentPath().units.find(({ id }) => id === unitId);
    // A unit that is itself a path can be opened, but its progress isn't set from here.
    if (unit?.referenceType === 'learningpath') {
      return [{ label: 'Pfad öffnen', icon: 'custom-icon-route', command: () => this.openSubPath(Number(unit.referenceId)) }];
    }
    // Taken after the search, so the dialog offers those whom staff see. The commands keep the
    // lists as they were when the menu was opened.
    const shown = this.filteredParticipantList();
    const unfinished = shown.filter(({ completed }) => !completed);
    // Compared with undefined, so that a record at 0 percent can be reset as well.
    const begun = shown.filter(({ viewedPercent, scorePercent }) => viewedPercent !== undefined || scorePercent !== undefined);
    return [
      {
        label: 'Fortschritt setzen',
        icon: 'custom-icon-check-circle',
        disabled: !unfinished.length,
        command: () => this.setting.run(unitId, unfinished),
      },
      {
        label: 'Fortschritt zurücksetzen',
        icon: 'custom-icon-replay',
        disabled: !begun.length,
        command: () => this.resetting.run(unitId, begun),
      },
    ];
  }

  private setProgress(unitId: number, students: readonly ParticipantEntry[]): Observable<number> {
    return this.forChosen('als erledigt eintragen', unitId, students, (guids, id) => this.progressService.setUnitProgress(guids, id));
  }

  private resetProgress(unitId: number, students: readonly ParticipantEntry[]): Observable<number> {
    return this.forChosen('Fortschritt löschen', unitId, students, (guids, id) => this.progressService.resetUnitProgress(guids, id));
  }

  /** Changes the unit and all within it, for those whom staff tick; gives their number. */
  private forChosen(
    purpose: string,
    unitId: number,
    students: readonly ParticipantEntry[],
    change: (guids: readonly string[], unitId: number) => Observable<unknown>,
  ): Observable<number> {
    // Taken when the command runs, from the path on show. For a unit 2 made of 3 and 4 this gives
    // 2, 3 and 4, and each gets a request of its own.
    const unitIds = [unitId, ...(this.positions().childrenByParent.get(unitId) ?? [])];
    return this.selectStudentsDialogUtility
      .selectStudents(
        students.map(({ displayName, studentGuid }) => ({ name: displayName, guid: studentGuid })),
        `„${this.combinedUnitNameMap().get(unitId) ?? ''}“ ${purpose}`,
      )
      .pipe(
        filter(({ selectedGuids }) => selectedGuids.length > 0),
        switchMap(({ selectedGuids }) =>
          forkJoin(unitIds.map((id) => settled(change(selectedGuids, id)))).pipe(
            tap(() => this.refresh()),
            switchMap((failures) => {
              // All requests have ended by now and the list is already being read anew, because
              // some units may have changed although another failed. The first failure in the
              // order of unitIds is the one passed on, and then no number is given.
              const failure = failures.find(Boolean);
              return failure ? throwError(() => failure.error) : of(selectedGuids.length);
            }),
          ),
        ),
      );
  }

  private currentPositionEntry({ studentGuid, displayName }: PathParticipantProgress, position: number): ParticipantEntry {
    // Names come from all known paths; a position without one is shown by its number.
    const unitName = this.combinedUnitNameMap().get(position) ?? `Unit ${position}`;
    return { studentGuid, displayName, unitId: position, unitName, completed: position === completion, locked: false };
  }

  private selectedUnitEntry(participant: PathParticipantProgress, unitId: number): ParticipantEntry {
    const { studentGuid, displayName, pathCompleted, unitProgresses, lockedUnitIds } = participant;
    const person = { studentGuid, displayName, unitId, unitName: '' };
    // Completion has no record among the units, so the path's own state is used and the
    // percentages stay absent.
    if (unitId === completion) return { ...person, completed: pathCompleted, locked: false };
    // Without progress of the unit or its parts there is no record, and the row says not
    // completed, without percentages.
    const { completed = false, viewedPercent, scorePercent } = this.positions().progressIn(unitId, unitProgresses) ?? {};
    // The service may send null for what is absent.
    const percents = { viewedPercent: viewedPercent ?? undefined, scorePercent: scorePercent ?? undefined };
    return { ...person, ...percents, completed, locked: lockedUnitIds.includes(unitId) };
  }

  /**
   * tap() tells of the error and lets it pass: the resources still go into their error state, and
   * whoever subscribes by hand has to take it.
   */
  private tellFailure<T>(failure: string) {
    return tap<T>({ error: (error: unknown) => showFailure(this.toastService, failure, error) });
  }
}

/** One request that fails doesn't break off the others. */
function settled(request: Observable<unknown>): Observable<{ error: unknown } | undefined> {
  // Turns each outcome into exactly one value of interest to forkJoin, which would end without a
  // result if one request completed empty. The error is wrapped in an object, so that
  // find(Boolean) sees it even if the error itself is falsy.
  return request.pipe(
    map(() => undefined),
    defaultIfEmpty(undefined),
    catchError((error: unknown) => of({ error })),
  );
}
