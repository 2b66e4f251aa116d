import { Injectable, inject } from '@angular/core';
import {
  EMPTY,
  type Observable,
  catchError,
  concat,
  count,
  firstValueFrom,
  ignoreElements,
  map,
  switchMap,
  takeUntil,
  tap,
  throwError,
} from 'rxjs';
import { GridService } from '../../core/boards/grid.service';
import { PanelService } from '../../core/boards/panel.service';
import { Dialogs } from '../../core/dialogs/dialogs';
import { failureText } from '../../core/dialogs/toast/request-failure';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { RequestMapperService } from '../../core/resources/mappers/request-mapper.service';
import { GroupService } from '../../core/resources/people/group.service';
import { UserManagementService } from '../../core/resources/people/user-management.service';
import { type PanelPosition, PanelPositionDialogUtility } from '../../grid/position-dialog/panel-position-dialog-utility';
import type { Panel } from '../../model/board/panel';
import type { UserDetails } from '../../model/users/user-details';
import { uniqueById } from '../../shell/participant-tree/participant-tree';
import { StudentTreeDialogOpener } from '../../shell/participant-tree/student-tree-dialog-opener';

/** Puts learning contents on the boards of participants: new tiles there lead to them. */
@Injectable({ providedIn: 'root' })
export class PanelHandout {
  private readonly dialogs = inject(Dialogs);
  private readonly panelService = inject(PanelService);
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly requestMapper = inject(RequestMapperService);
  private readonly positionDialog = new PanelPositionDialogUtility(this.dialogs, inject(GridService));
  private readonly participantDialog = new StudentTreeDialogOpener(this.dialogs, inject(UserManagementService), inject(GroupService));

  /**
   * Asks who is meant, and for each of them where each tile goes. Gives how many tiles were put on boards; nothing when
   * nobody was chosen or the screen was left.
   */
  assign(panels: readonly Panel[]): Observable<number> {
    return this.participantDialog.open().pipe(
      switchMap(({ selected }) => {
        const tiles = uniqueById(selected).flatMap((student) => panels.map((panel) => ({ student, panel })));
        return this.positionDialog
          .forEach(tiles, ({ student, panel }, dialog, turn) => this.assignTo(student, panel, dialog, turn))
          .pipe(takeUntil(this.dialogs.leavingScreen()), count());
      }),
    );
  }

  /** Ends without a value where no place was chosen. Whatever goes wrong here, the others get theirs. */
  private assignTo(student: UserDetails, panel: Panel, dialog: PanelPositionDialogUtility, turn: string): Observable<unknown> {
    const name = `${student.firstName} ${student.lastName}`;
    return dialog.openForPanel(student.rootGridId, panel, `Teilnehmer: ${name}${turn}`, true).pipe(
      // A promise isn't broken off: who leaves ends the questions, not the tile that is being made.
      switchMap((place) => firstValueFrom(this.put(panel, place))),
      catchError((error: unknown) =>
        this.dialogs
          .confirm({
            caption: 'Zuweisen fehlgeschlagen',
            description: `„${panel.name}“ liegt noch nicht auf der Ebene von ${name}. ${failureText(error)}`,
            acceptLabel: 'Erneut versuchen',
            rejectLabel: 'Überspringen',
          })
          .pipe(
            // The place is asked for again: others may have taken it meanwhile.
            switchMap(() => this.assignTo(student, panel, dialog, turn)),
          ),
      ),
    );
  }

  private put(panel: Panel, { row, column, gridId }: PanelPosition): Observable<number> {
    return this.panelService.createPanel({ row, column, parentGridId: gridId }).pipe(
      switchMap(({ id }) => {
        // What is itself a link would lead through two panels.
        const request = this.requestMapper.fromLinkId(panel.linkedPanelId ?? panel.id, true, 'LINK_PANEL');
        return this.coreHttpService.putData(`panels/${id}/linkedpanel`, request).pipe(
          tap(() => this.panelService.invalidateCacheForPanel(id)),
          map(() => id),
          catchError((error: unknown) => this.takeBack(id, error)),
        );
      }),
    );
  }

  /** An empty tile would puzzle the participant, and lie in the way of the next try. */
  private takeBack(panelId: number, error: unknown): Observable<never> {
    const deletion = this.panelService.deletePanelByID(panelId).pipe(
      ignoreElements(),
      catchError(() => {
        this.panelService.takeAway(panelId);
        return EMPTY;
      }),
    );
    return concat(
      deletion,
      throwError(() => error),
    );
  }
}
