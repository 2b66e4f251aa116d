/*
 * Runs the two bulk saves against faked requests, with panel 9 as one that the user has no right
 * to change. Requests are answered by hand, which also pins down their timing: contents go out
 * side by side, while settings wait until the panel before is done. A status of 500 must not keep
 * the remaining panels from being saved.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { aPanel } from '../../testing/a-panel';
import { fakeServices } from '../../testing/core-service';
import type { Panel } from '../../model/board/panel';
import { ProgressDialogService } from '../dialogs/progress/progress-dialog.service';
import { ProgressTaskStatus } from '../dialogs/progress/progress-task';
import { PolicyHierarchyService } from '../session/rights/policy-hierarchy.service';
import { SelectedPanelsService } from './selected-panels.service';

describe('SelectedPanelsService', () => {
  const setUp = () => {
    const http = fakeServices([
      { provide: PolicyHierarchyService, useValue: { may: (_: string, { id }: Panel) => id !== 9 } },
      provideRouter([]),
    ]);
    return { http, selected: TestBed.inject(SelectedPanelsService) };
  };

  it('saves the contents of panels that the user may change, whatever becomes of the others', () => {
    const { http, selected } = setUp();
    const saved = vi.fn();
    selected
      .updateContents(
        [7, 8, 9].map((panelId) => ({ panelId, parentGridId: 1, request: [], name: `${panelId}` })),
        'pagecontent',
      )
      .subscribe(saved);
    http.expectOne('http://core/panels/7/pagecontent').flush('', { status: 500, statusText: 'Error' });
    http.expectOne('http://core/panels/8/pagecontent').flush(null);
    // Two results for three items: 9 was filtered out before anything was sent, so false belongs
    // to 7 and true to 8.
    expect(saved).toHaveBeenCalledWith([false, true]);
    // 9 comes before 7 because the rights for the whole list are checked before the first save
    // becomes a task.
    expect(TestBed.inject(ProgressDialogService).tasks.filter(({ status }) => status === ProgressTaskStatus.Failed)).toMatchObject([
      { name: "Seiteninhalte von Taste '9' aktualisieren" },
      { name: "Seiteninhalte von Taste '7' aktualisieren" },
    ]);
    http.verify();
  });

  it('changes only the chosen settings of the selected panels, one panel after another, and names those that refuse', () => {
    const { http, selected } = setUp();
    selected.selectedPanelIds = [7, 8, 9, 10];
    const panels = [6, 7, 8, 9, 10].map((id) => aPanel({ id }));
    const done = vi.fn();
    // showEachResultImmediately is true here but its switch is off, so the false that was loaded
    // has to survive.
    const values = { logActivity: true, showEachResultImmediately: true, enableZooming: true };
    selected
      .updatePanelSettings(values, panels, { logUserActivity: true, showEachResultImmediately: false, enableZooming: true })
      .subscribe(done);
    // 6 isn't selected and 9 isn't allowed, so neither is requested. 10 is reached only if the
    // failure of 8 doesn't end the sequence.
    for (const id of [7, 8, 10]) {
      http.expectOne(`http://core/panels/${id}`).flush({ data: { settings: { randomPageOrder: true, showEachResultImmediately: false } } });
      expect(done).not.toHaveBeenCalled();
      const saving = http.expectOne(`http://core/panels/${id}/settings`);
      expect(saving.request.body).toEqual({
        ...{ randomPageOrder: true, showEachResultImmediately: false },
        ...{ logActivity: true, enableTaskPictureZoom: true },
      });
      saving.flush(null, id === 8 ? { status: 500, statusText: 'Error' } : undefined);
    }
    // panels[2] has the id 8. 9 is missing from the result, since a lack of rights is told by the
    // progress dialog alone.
    expect(done).toHaveBeenCalledExactlyOnceWith([expect.objectContaining({ panel: panels[2] })]);
  });
});
