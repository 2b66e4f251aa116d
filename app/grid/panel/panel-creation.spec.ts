/*
 * Tests two promises of PanelCreation against faked services: a failed unpacking takes its new
 * panel away again, and a place counts as free or taken depending on the views that lie over it.
 * The fakes answer synchronously, so the expectations can follow the subscription directly.
 */
import { TestBed } from '@angular/core/testing';
import { OAuthService } from 'angular-oauth2-oidc';
import { of, throwError } from 'rxjs';
import { GridService } from '../../core/boards/grid.service';
import { PanelService } from '../../core/boards/panel.service';
import { Grid } from '../../model/board/grid';
import { GridAccessibilitySettings } from '../../model/board/grid-accessibility-settings';
import { GridViewEntry } from '../../model/board/grid-view-entry';
import { aPanel } from '../../testing/a-panel';
import { fakeServices } from '../../testing/core-service';
import { FakeOAuthService } from '../../testing/fake-oauth-service';
import { PanelCreation } from './panel-creation';

// The panel is created as number 12 before the package is read, so the failure has to delete
// exactly 12.
it('leaves no empty panel behind when a package cannot be read', () => {
  const deletePanelByID = vi.fn(() => of(undefined));
  const importKspPackage = () => throwError(() => new Error('no package'));
  const panelService = { createPanel: () => of(aPanel({ id: 12 })), importKspPackage, deletePanelByID };
  fakeServices([
    { provide: PanelService, useValue: panelService },
    { provide: OAuthService, useClass: FakeOAuthService },
  ]);
  const failed = vi.fn();
  const spot = { row: 0, column: 1, parentGridId: 1 };
  TestBed.inject(PanelCreation).unpack(new File([], 'Haus.ksp'), spot).subscribe({ error: failed });
  expect(deletePanelByID).toHaveBeenCalledWith(12);
  // The cleanup must not swallow the error: the caller needs it to tell the user.
  expect(failed).toHaveBeenCalledWith(new Error('no package'));
});

// Both views cover the same place and differ in their display time alone. One without a time
// counts now, so the place is taken; one that starts in 2999 leaves it free.
it.each([
  { displayTime: null, isStillFree: false },
  { displayTime: 'AFTER:2999-01-01', isStillFree: true },
])('finds a place free unless a view covers it today: $displayTime', ({ displayTime, isStillFree }) => {
  const board = (id: number, ...entries: GridViewEntry[]) =>
    new Grid(id, 1, 2, 0, 0, [aPanel({ parentGridId: id })], new GridAccessibilitySettings(), [], undefined, undefined, entries);
  // Stored by position: getById(1) answers boards[0], the board with the view, and getById(2) the
  // plain one.
  const boards = [board(1, new GridViewEntry(1, 2, 0, 0, 0, 0, 0, 1, displayTime)), board(2)];
  fakeServices([
    { provide: GridService, useValue: { getById: (id: number) => of(boards[id - 1]) } },
    { provide: OAuthService, useClass: FakeOAuthService },
  ]);
  const answered = vi.fn();
  TestBed.inject(PanelCreation).isStillFree({ row: 0, column: 1, parentGridId: 1 }).subscribe(answered);
  expect(answered).toHaveBeenCalledWith(isStillFree);
});
