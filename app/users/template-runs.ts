import { Injectable, Injector, inject, signal } from '@angular/core';
import {
  type Observable,
  catchError,
  concat,
  defer,
  finalize,
  from,
  lastValueFrom,
  map,
  mergeMap,
  of,
  shareReplay,
  switchMap,
  tap,
  toArray,
} from 'rxjs';
import { emptyPlaces } from '../core/boards/empty-places';
import { GridViewEntryService } from '../core/boards/grid-view-entry.service';
import { GridService } from '../core/boards/grid.service';
import { StudentGridTemplateService } from '../core/boards/student-grid-template.service';
import { Dialogs } from '../core/dialogs/dialogs';
import { showFailure } from '../core/dialogs/toast/request-failure';
import { ToastService } from '../core/dialogs/toast/toast.service';
import { foundBy } from '../core/platform/http/found-by';
import { orGone } from '../core/platform/http/or-gone';
import { LearningPathAllocationService } from '../core/resources/learning-paths/learning-path-allocation.service';
import { UserKind } from '../core/resources/people/user-kind';
import { UserManagementService } from '../core/resources/people/user-management.service';
import { UserPresence } from '../core/session/activity/user-presence';
import { MoreRoom, withMoreRoom } from '../grid/position-dialog/more-room';
import type { Grid } from '../model/board/grid';
import type { UserDetails } from '../model/users/user-details';

/** Participants whose boards are made side by side. More would only wait for each other in the service. */
const AT_ONCE = 4;
/** More names than these don't fit into a message. */
const FEW = 5;

interface Outcome {
  name: string;
  /** "taken": the participant has a board already, and something stands on it. */
  result: 'done' | 'taken' | 'failed';
  error?: unknown;
}

interface MadeBoard {
  templateId: number;
  gridId: number;
  /** Where the participant began when it was made; 0: he had no board of his own. */
  formerGridId: number;
  /** His learning paths on the board that he leaves, by the ids of their tiles. */
  paths: readonly number[];
}

/**
 * Makes participants' boards from templates. A run outlives the dialog that started it, and the screen: it tells in the end
 * who was left out.
 */
@Injectable({ providedIn: 'root' })
export class TemplateRuns {
  private readonly gridService = inject(GridService);
  private readonly gridViewEntryService = inject(GridViewEntryService);
  private readonly allocationService = inject(LearningPathAllocationService);
  private readonly injector = inject(Injector);
  private readonly templateService = inject(StudentGridTemplateService);
  private readonly userManagementService = inject(UserManagementService);
  private readonly toast = inject(ToastService);
  private readonly dialogs = inject(Dialogs);
  private readonly userPresence = inject(UserPresence);

  private readonly running = signal(0);
  readonly isUpdatingUsers = signal(false);
  readonly amountUserTemplateUpdates = signal(0);
  readonly userTemplatesUpdated = signal(0);

  /** Boards that were made for somebody who could not be told of it: the next run uses them. */
  private readonly boards = new Map<string, MadeBoard>();

  /** Counts the work as part of what is shown as progress. */
  track<T>(amount: number, work: Observable<T>): Observable<T> {
    return defer(() => {
      if (!this.running()) {
        this.amountUserTemplateUpdates.set(0);
        this.userTemplatesUpdated.set(0);
      }
      this.running.update((runs) => runs + 1);
      this.amountUserTemplateUpdates.update((known) => known + amount);
      this.isUpdatingUsers.set(true);
      return this.userPresence.during(work).pipe(
        finalize(() => {
          this.running.update((runs) => runs - 1);
          this.isUpdatingUsers.set(this.running() > 0);
        }),
      );
    });
  }

  /** Only boards without a panel are filled. What else is known of the participants may be old: it is never sent back. */
  async apply(templateId: number, participants: readonly Pick<UserDetails, 'id' | 'username'>[]): Promise<void> {
    this.gridService.invalidateCache(); // somebody may have just got a learning path
    // One look at all of them tells where they start. Before somebody is given a board he is looked up once more.
    const known = this.userManagementService.getAll(UserKind.Student).pipe(shareReplay(1));
    const outcomes = from(participants).pipe(
      mergeMap(
        ({ id, username: name }) =>
          this.applyTo(id, templateId, known).pipe(
            map((result): Outcome => ({ name, result })),
            catchError((error: unknown) => of<Outcome>({ name, result: 'failed', error })),
          ),
        AT_ONCE,
      ),
      tap(() => this.userTemplatesUpdated.update((done) => done + 1)),
      toArray(),
    );
    // Closing the page would cut the run off.
    const keepPage = (event: BeforeUnloadEvent) => event.preventDefault();
    window.addEventListener('beforeunload', keepPage);
    this.tellWhoWasLeftOut(await lastValueFrom(this.track(participants.length, outcomes)));
    window.removeEventListener('beforeunload', keepPage);
  }

  private applyTo(id: string, templateId: number, known: Observable<readonly UserDetails[]>): Observable<Outcome['result']> {
    const made = this.boards.get(id);
    if (made?.templateId === templateId) return this.give(id, made);
    return known.pipe(
      foundBy((participant) => participant.id === id),
      switchMap(({ rootGridId: formerGridId }) =>
        this.findOwnBoard(formerGridId).pipe(
          switchMap((own) => {
            if (own?.panels.length || own?.learningPathAllocations?.length) return of('taken' as const);
            return (own ? of([]) : this.findPaths(id, formerGridId)).pipe(
              switchMap((paths) => {
                const board = this.templateService.applyStudentGridTemplate(templateId, own?.id ?? 0);
                return board.pipe(switchMap((gridId) => this.give(id, { templateId, gridId, formerGridId, paths })));
              }),
            );
          }),
        ),
      ),
    );
  }

  /** None for who starts on a board that is there for all, or to which a panel leads. */
  private findOwnBoard(gridId: number): Observable<Grid | undefined> {
    if (!gridId) return of(undefined);
    return this.gridService.dadezRootGrid$.pipe(
      switchMap((startId) => (gridId === startId ? of(true) : this.gridService.getParentGrid(gridId).pipe(map(Boolean)))),
      switchMap((isCommon) => (isCommon ? of(undefined) : this.gridService.getById(gridId))),
    );
  }

  /** What only he sees on the common board. */
  private findPaths(studentGuid: string, formerGridId: number): Observable<number[]> {
    return (formerGridId ? of(formerGridId) : this.gridService.dadezRootGrid$).pipe(
      switchMap((commonId) => this.gridService.getById(commonId)),
      map(({ learningPathAllocations }) => learningPathAllocations.filter((path) => path.studentGuid === studentGuid).map(({ id }) => id)),
    );
  }

  /** Making the board has taken a while: somebody may have given the participant another one by now. */
  private give(id: string, board: MadeBoard): Observable<Outcome['result']> {
    this.boards.set(id, board);
    this.gridService.invalidateCache(board.gridId);
    return this.userManagementService.getById(id, UserKind.Student).pipe(
      switchMap((participant) => {
        if (![board.formerGridId, board.gridId].includes(participant.rootGridId)) return of('taken' as const);
        const changed = { ...participant, rootGridId: board.gridId, studentTemplateId: board.templateId };
        return this.userManagementService.update(id, changed, UserKind.Student).pipe(
          // Only now: where he can't be given the board, he finds his paths where they were.
          switchMap(() => this.takeAlong(board)),
          map(() => 'done' as const),
        );
      }),
      tap(() => this.boards.delete(id)),
    );
  }

  /** The board grows where the template has left no room for them. */
  private takeAlong({ paths, gridId }: MadeBoard): Observable<unknown> {
    if (!paths.length) return of(undefined);
    return this.gridService.getById(gridId, true).pipe(
      switchMap((grid) => this.gridViewEntryService.mergeViews(grid)),
      switchMap((grid) => {
        // An earlier try may have brought some.
        const missing = paths.filter((path) => grid.learningPathAllocations.every(({ id }) => id !== path));
        let enlarged = grid;
        while (emptyPlaces(enlarged, false).length < missing.length) enlarged = withMoreRoom(enlarged, 'rows');
        const places = emptyPlaces(enlarged, false);
        const moves = missing.map((path, index) =>
          this.allocationService.moveLearningPathAllocation(path, { gridId, ...places[index]! }).pipe(orGone()),
        );
        return concat(this.injector.get(MoreRoom).store(grid, enlarged), ...moves);
      }),
      toArray(),
    );
  }

  private tellWhoWasLeftOut(outcomes: readonly Outcome[]): void {
    const namesOf = (result: Outcome['result']) => outcomes.filter((outcome) => outcome.result === result).map(({ name }) => name);
    const taken = namesOf('taken');
    if (outcomes.length - namesOf('done').length > FEW) {
      const load = () => import('./left-out-dialog.component').then((m) => m.LeftOutDialogComponent);
      const data = { taken, failed: namesOf('failed') };
      this.dialogs.open(load, { header: 'Nicht alle haben die Vorlage', data, width: '30rem' }).subscribe();
      return;
    }
    if (taken.length) this.toast.error('Fehler', textAboutTaken(taken), 10_000);
    const failed = namesOf('failed');
    if (!failed.length) return;
    const failure = `Die Vorlage konnte nicht zugewiesen werden: ${joinWithLastSeperator(failed)}.`;
    showFailure(this.toast, failure, outcomes.find(({ error }) => error)?.error);
  }
}

function textAboutTaken(names: readonly string[]): string {
  if (names.length === 1) return `Teilnehmer ${names[0]} konnte nicht aktualisiert werden.\nTeilnehmer hat Elemente auf seiner Ebene!`;
  return `Die Teilnehmer ${joinWithLastSeperator(names)} konnten nicht aktualisiert werden.\nDie Teilnehmerebenen haben noch Elemente!`;
}

export function joinWithLastSeperator(names: readonly string[]): string {
  return [names.slice(0, -1).join(', '), names.at(-1)].filter(Boolean).join(' und ');
}
