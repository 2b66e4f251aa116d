/*
 * Checks that the reset dialog empties its list of tiles as soon as another board is selected,
 * without waiting for that board's answer. The dialog runs with fake services, and the test acts
 * through the child components that its template holds.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { NEVER, of } from 'rxjs';
import { OPEN_DIALOG } from '../../core/dialogs/dialogs';
import { AdminService } from '../../core/resources/administration/admin.service';
import { GridSelectorComponent } from '../../editing/grid-selector/grid-selector.component';
import { fakeServices } from '../../testing/core-service';
import { ChoiceListComponent } from '../../staff-kit/choice-list/choice-list.component';
import { IconFiles } from '../../shell/icon/icon-files';
import { BoardNameService } from './board-name.service';
import { StatisticResetDialogComponent } from './statistic-reset-dialog.component';

it("never offers one board's tiles as those of another, also while these are loaded", async () => {
  const data = { gridId: 1, considerSublevel: false, datetimeStart: signal(new Date()), datetimeEnd: signal(new Date()) };
  // Board 1 answers with one tile, while the promise for another board never settles. So the
  // loading state lasts as long as the test looks at it.
  const getAllClicksStatics = (gridId: number) => (gridId === 1 ? Promise.resolve([{ id: 5, name: 'Tee' }]) : new Promise(() => undefined));
  fakeServices([
    { provide: OPEN_DIALOG, useValue: { data, isOpen: () => true, protect: () => undefined } },
    { provide: AdminService, useValue: { getAllClicksStatics } },
    { provide: BoardNameService, useValue: { getGridName: () => of('') } },
    { provide: IconFiles, useValue: { load: () => NEVER } },
  ]);
  const fixture = TestBed.createComponent(StatisticResetDialogComponent);
  fixture.autoDetectChanges();
  await vi.waitFor(() => expect(choices()).toEqual([{ id: 5, name: 'Tee' }]));
  fixture.debugElement.query(By.directive(GridSelectorComponent)).componentInstance.selectedGridId.emit(2);
  fixture.detectChanges();
  // No waiting here, unlike above: the old tiles have to be gone in the same pass that takes over
  // the new board.
  expect(choices()).toEqual([]);

  function choices() {
    return fixture.debugElement.query(By.directive(ChoiceListComponent)).componentInstance.choices();
  }
});
