import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, forkJoin, map, of, switchMap, takeUntil } from 'rxjs';
import { type AffectedUsers, PanelService } from '../../core/boards/panel.service';
import { ConfirmDialogResult } from '../../core/dialogs/confirm-dialog-result';
import { Dialogs } from '../../core/dialogs/dialogs';
import type { Panel } from '../../model/board/panel';
import { boardsBehind } from './boards-behind';

/** Asks before panels or the boards behind them go, and names what goes with them: nobody sees it from outside. */
@Injectable({ providedIn: 'root' })
export class DeletionQuestion {
  private readonly panelService = inject(PanelService);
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

  mayBoardsGo(panels: readonly Panel[]): Observable<boolean> {
    const isOne = panels.length === 1;
    const caption = isOne ? 'Untermenü löschen' : 'Untermenüs löschen';
    const question = isOne
      ? `Soll das Untermenü von "${panels[0].name}" wirklich gelöscht werden?`
      : 'Sollen diese Untermenüs wirklich gelöscht werden?';
    return this.findBoards(panels).pipe(
      takeUntil(this.dialogs.leavingScreen()),
      switchMap((boards) => this.ask(caption, [question, ...numbered('Damit verschwindet:', boards)])),
    );
  }

  private askForPanels(panels: readonly Panel[], caption: string, question: string[]): Observable<boolean> {
    const affected$ = forkJoin(panels.map(({ id }) => this.panelService.getAffectedUsers(id)));
    return forkJoin([this.findBoards(panels), affected$]).pipe(
      takeUntil(this.dialogs.leavingScreen()),
      switchMap(([boards, affected]) =>
        this.ask(caption, [...question, ...numbered('Auch die Ebenen dahinter verschwinden:', boards), ...usersOf(affected)]),
      ),
    );
  }

  private findBoards(panels: readonly Panel[]): Observable<string[]> {
    if (!panels.some(({ navigationGridId }) => navigationGridId)) return of([]);
    return this.panelService.getNameTree().pipe(
      catchError(() => of([])), // the question names the panels themselves then
      map((roots) => boardsBehind(panels, roots)),
    );
  }

  private ask(caption: string, lines: readonly string[]): Observable<boolean> {
    return this.dialogs.ask({ caption, description: lines.join('\n') }).pipe(map((answer) => answer === ConfirmDialogResult.ACCEPT));
  }
}

/** Those who would miss the panels. */
function usersOf(affected: readonly AffectedUsers[]): string[] {
  const people = affected.flatMap(({ users }) => users.map(({ firstName, lastName }) => `${firstName} ${lastName}`));
  const routes = affected.flatMap(({ dadezLinkedPanelRoutes }) => dadezLinkedPanelRoutes.map(([first, second]) => `${first} >> ${second}`));
  const what = affected.length === 1 ? 'Die Taste ist' : 'Die Tasten sind';
  return [
    ...numbered(`${what} auf den Ebenen folgener Nutzer verlinkt:`, [...new Set(people)]),
    ...numbered(`${what} auf den Ebenen verlinkt:`, routes),
  ];
}

function numbered(heading: string, lines: readonly string[]): string[] {
  return lines.length ? [heading, ...lines.map((line, index) => `${index + 1}. ${line}`)] : [];
}
