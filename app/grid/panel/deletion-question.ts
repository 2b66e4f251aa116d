/*
 * Gathers what would vanish along with panels or their boards and puts it into one yes-or-no
 * question. The methods that start with "may" choose the wording; findLosses and findUsers collect
 * boards, learning paths and people side by side, and ask shows the joined lines. The question
 * waits for all of these answers, so a source that may fail quietly needs a replacement value.
 * Lists without entries leave no trace in the text.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, forkJoin, from, map, mergeMap, of, reduce, switchMap, takeUntil, timer } from 'rxjs';
import { GridService } from '../../core/boards/grid.service';
import { type AffectedUsers, PanelService } from '../../core/boards/panel.service';
import { ConfirmDialogResult } from '../../core/dialogs/confirm-dialog-result';
import { Dialogs } from '../../core/dialogs/dialogs';
import { LearningPathService } from '../../core/resources/learning-paths/learning-path.service';
import type { Panel } from '../../model/board/panel';
import { boardsBehind, gridIdsBehind, panelsBehind } from './boards-behind';

/** Milliseconds for which the question waits, where hundreds of boards lie behind a panel. */
const PATIENCE = 2000;

/**
 * The first two lists come from the boards themselves, the last from the units of learning paths.
 */
interface Losses {
  /** Behind the panels. */
  boards: string[];
  /** Learning paths that lie on these boards. */
  placed: string[];
  /** Learning paths that need something of all this. */
  paths: string[];
}

/** Asks before panels or the boards behind them go, and names what goes with them: nobody sees it from outside. */
@Injectable({ providedIn: 'root' })
export class DeletionQuestion {
  private readonly panelService = inject(PanelService);
  private readonly gridService = inject(GridService);
  private readonly learningPathService = inject(LearningPathService);
  private readonly dialogs = inject(Dialogs);

  mayPanelsGo(panels: readonly Panel[]): Observable<boolean> {
    if (panels.length === 1)
      return this.askForPanels(panels, 'Taste löschen', ['Soll diese Taste wirklich gelöscht werden?', panels[0].name]);
    const names = panels.map(({ name }) => name).join(', ');
    return this.askForPanels(panels, 'Tasten löschen', [`Sollen diese ${panels.length} Tasten wirklich gelöscht werden?`, names]);
  }

  /** Another panel is about to take its place. */
  mayBeReplaced(panel: Panel): Observable<boolean> {
    return this.askForPanels([panel], 'Taste ersetzen', [`Soll die Taste "${panel.name}" ersetzt und damit gelöscht werden?`]);
  }

  /**
   * Needs no lookup, so the question appears at once.
   */
  mayPathBeReplaced(name: string): Observable<boolean> {
    return this.ask('Lernpfad ersetzen', [
      `Soll die Taste den Lernpfad "${name}" ersetzen?`,
      'Teilnehmer finden ihn dann hier nicht mehr.',
    ]);
  }

  mayBoardsGo(panels: readonly Panel[]): Observable<boolean> {
    const isOne = panels.length === 1;
    const caption = isOne ? 'Untermenü löschen' : 'Untermenüs löschen';
    const question = isOne
      ? `Soll das Untermenü von "${panels[0].name}" wirklich gelöscht werden?`
      : 'Sollen diese Untermenüs wirklich gelöscht werden?';
    // Passes false because the panels themselves stay and only what lies behind them is lost.
    // Leaving the screen ends the gathering before a question appears; one already open is not
    // closed by this.
    return forkJoin([this.findLosses(panels, false), this.findUsers(panels)]).pipe(
      takeUntil(this.dialogs.leavingScreen()),
      switchMap(([{ boards, placed, paths }, affected]) =>
        this.ask(caption, [
          question,
          ...numbered('Damit verschwindet:', boards),
          ...placedThere(placed),
          ...usersOf(affected),
          ...neededIn(paths),
        ]),
      ),
    );
  }

  private askForPanels(panels: readonly Panel[], caption: string, question: string[]): Observable<boolean> {
    // Since the board was read, a colleague may have put them where they are needed.
    const boardIds = new Map(panels.map(({ id, parentGridId }) => [id, parentGridId]));
    // Compares the board on which a panel was read with the one stored now: read on 3 and stored
    // on 4, it is named. A panel missing from the answer is not listed, and a failed request just
    // drops this hint.
    const moved$ = this.panelService.get({ ids: [...boardIds.keys()] }).pipe(
      map((stored) => stored.filter(({ id, parentGridId }) => parentGridId !== boardIds.get(id)).map(({ name }) => name)),
      catchError(() => of([])),
    );
    return forkJoin([this.findLosses(panels, true), this.findUsers(panels), moved$]).pipe(
      takeUntil(this.dialogs.leavingScreen()),
      switchMap(([{ boards, placed, paths }, affected, moved]) =>
        this.ask(caption, [
          ...question,
          ...numbered('Jemand hat das inzwischen auf eine andere Ebene verschoben. Dort fehlt es dann:', moved),
          ...numbered('Auch die Ebenen dahinter verschwinden:', boards),
          ...placedThere(placed),
          ...usersOf(affected),
          ...neededIn(paths),
        ]),
      ),
    );
  }

  /**
   * Gives one entry for each panel, in their order. A failed request passes its error on, and no
   * question is asked. For an empty list forkJoin completes without a value, so callers need at
   * least one panel to get an answer.
   */
  private findUsers(panels: readonly Panel[]): Observable<AffectedUsers[]> {
    return forkJoin(panels.map(({ id }) => this.panelService.getAffectedUsers(id)));
  }

  private findLosses(panels: readonly Panel[], doPanelsGo: boolean): Observable<Losses> {
    // The tree of names is asked for only if a panel leads to a board.
    const hasBoards = panels.some(({ navigationGridId }) => navigationGridId);
    // Without an answer the question names the panels themselves.
    const roots$ = hasBoards ? this.panelService.getNameTree().pipe(catchError(() => of([]))) : of([]);
    // If the paths cannot be read, the question is still asked, only without them.
    const paths$ = this.learningPathService.getLearningPaths().pipe(catchError(() => of([])));
    // The roots travel along with the names found, so the tree is requested once and used again
    // below.
    const behind$ = roots$.pipe(
      switchMap((roots) => this.pathsOn(gridIdsBehind(panels, roots)).pipe(map((placed) => ({ roots, placed })))),
    );
    return forkJoin([behind$, paths$]).pipe(
      map(([{ roots, placed }, paths]) => {
        // If panel 7 leads to a board with 8 and 9, deleting the panel loses 7, 8 and 9, deleting
        // only its board 8 and 9.
        const lost = new Set([...(doPanelsGo ? panels.map(({ id }) => id) : []), ...panelsBehind(panels, roots)]);
        // Units that refer to another learning path are skipped, as their number could equal a
        // panel's id by chance. The conversion matters because a set does not match "7" with 7.
        const needing = paths.filter(({ units }) =>
          units.some(({ referenceType, referenceId }) => referenceType !== 'learningpath' && lost.has(Number(referenceId))),
        );
        return { boards: hasBoards ? boardsBehind(panels, roots) : [], placed, paths: needing.map(({ name }) => name) };
      }),
    );
  }

  private pathsOn(gridIds: readonly number[]): Observable<string[]> {
    // The time limit must stand before reduce: when it strikes, reduce still hands out the names
    // found so far, or an empty list. Placed after it, the stream would end without a value and
    // the question would not appear. Boards that answer too late or fail are left out, and a path
    // on several boards is named once.
    return from(gridIds).pipe(
      mergeMap((id) => this.gridService.getById(id).pipe(catchError(() => of(undefined))), 6), // browsers ask no more at once
      takeUntil(timer(PATIENCE)),
      reduce(
        (names, grid) => [...names, ...(grid?.learningPathAllocations ?? []).map(({ learningPath }) => learningPath.name)],
        [] as string[],
      ),
      map((names) => [...new Set(names)]),
    );
  }

  private ask(caption: string, lines: readonly string[]): Observable<boolean> {
    // Only an explicit yes counts; another answer gives false.
    return this.dialogs.ask({ caption, description: lines.join('\n') }).pipe(map((answer) => answer === ConfirmDialogResult.ACCEPT));
  }
}

/** Those who would miss the panels. */
function usersOf(affected: readonly AffectedUsers[]): string[] {
  // A person can be affected by several of the panels, so repeated names are merged below.
  const people = affected.flatMap(({ users }) => users.map(({ firstName, lastName }) => `${firstName} ${lastName}`));
  const routes = affected.flatMap(({ dadezLinkedPanelRoutes }) => dadezLinkedPanelRoutes.map(([first, second]) => `${first} >> ${second}`));
  // There is one entry per panel, so this length decides between singular and plural, not the
  // number of people.
  const what = affected.length === 1 ? 'Die Taste ist' : 'Die Tasten sind';
  return [
    ...numbered(`${what} auf den Ebenen folgener Nutzer verlinkt:`, [...new Set(people)]),
    ...numbered(`${what} auf den Ebenen verlinkt:`, routes),
  ];
}

function placedThere(paths: readonly string[]): string[] {
  return numbered('Teilnehmer finden dann diese Lernpfade nicht mehr:', paths);
}

function neededIn(paths: readonly string[]): string[] {
  return numbered('Teilnehmer kommen dann in diesen Lernpfaden nicht mehr weiter:', paths);
}

function numbered(heading: string, lines: readonly string[]): string[] {
  // Without lines the heading goes too, so callers can spread the result unchecked. "Essen" and
  // "Obst" become the heading, "1. Essen" and "2. Obst".
  return lines.length ? [heading, ...lines.map((line, index) => `${index + 1}. ${line}`)] : [];
}
