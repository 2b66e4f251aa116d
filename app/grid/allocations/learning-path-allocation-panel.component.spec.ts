/*
 * Checks the tile of a learning path on a board: a click opens the path after its sound, and the
 * context menu deletes single allocations. `setup` builds the tile with fake services and gives
 * the specs the means to steer them, such as ending the sound or pretending that another tile was
 * touched. `AllocationMenu` is not replaced, so the labels and the deletion run through its real
 * code, with only the services beneath it faked.
 */
import { TestBed } from '@angular/core/testing';
import type { MenuItem } from 'primeng/api';
import { Subject, of, throwError } from 'rxjs';
import { LearningPathAllocationService } from '../../core/resources/learning-paths/learning-path-allocation.service';
import { UserManagementService } from '../../core/resources/people/user-management.service';
import { LearningPathBridge } from '../../core/resources/learning-paths/learning-path-bridge';
import { LearningPathNavigationService } from '../../core/resources/learning-paths/learning-path-navigation.service';
import { LearningPathService } from '../../core/resources/learning-paths/learning-path.service';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { createTextQuestionContent } from '../../model/contents/question-content';
import { createAllocation } from '../../model/learning-paths/learning-path-allocation';
import { createNewLearningPath } from '../../model/learning-paths/learning-path';
import { PanelColorPresets } from '../../model/options/panel-color-presets';
import { fakeServices } from '../../testing/core-service';
import { PanelTouch } from '../panel/panel-touch';
import { LearningPathAllocationPanelComponent } from './learning-path-allocation-panel.component';

function setup(inputs: { readonly?: boolean; canEdit?: boolean } = {}, isDeletionFailing = false) {
  // A subject instead of a finished stream, so that a spec can look at the state while the sound
  // still plays.
  const soundEnd$ = new Subject<void>();
  const openFromGrid = vi.fn();
  const toastService = { success: vi.fn(), error: vi.fn() };
  // Shared between the fake `PanelTouch` and the specs: the tile enters itself here, and a spec
  // can overwrite the entry to act as a touch elsewhere.
  const lastTouched = { tile: undefined as Element | undefined };
  const menu = { model: [] as MenuItem[], show: vi.fn(), hide: vi.fn() };
  fakeServices([
    { provide: LearningPathService, useValue: { getLearningPathPanelContentOrDefault: () => of(createTextQuestionContent('Kochen')) } },
    {
      provide: LearningPathAllocationService,
      useValue: { deleteLearningPathAllocation: () => (isDeletionFailing ? throwError(() => new Error()) : of(undefined)) },
    },
    { provide: LearningPathBridge, useValue: { audio: { play: () => soundEnd$ } } },
    { provide: LearningPathNavigationService, useValue: { openFromGrid } },
    { provide: ToastService, useValue: toastService },
    { provide: UserManagementService, useValue: { getAll: () => of([{ id: 'mia', firstName: 'Mia', lastName: 'Wolf' }]) } },
    {
      provide: PanelTouch,
      useValue: {
        markAsTouched: (tile: Element) => (lastTouched.tile = tile),
        wasTouchedLast: (tile: Element) => tile === lastTouched.tile,
        // Opens without any further condition, so that only the sound and the last touch decide in
        // these specs.
        choose: (open: () => Promise<void>) => open(),
      },
    },
  ]);
  const fixture = TestBed.createComponent(LearningPathAllocationPanelComponent);
  const learningPath = { ...createNewLearningPath(), id: 5, name: 'Kochen' };
  // The ids 3, 2 and 5 differ so that a mix-up of allocation, grid and path would show. The empty
  // `studentGuid` matches nobody in the list of people.
  const allocation = createAllocation({ id: 3, gridId: 2, position: { row: 0, column: 0 }, studentGuid: '', learningPath });
  // A second allocation of the same path, lying beneath the first. It belongs to the one person
  // that the fake service knows.
  const others = [{ ...allocation, id: 4, studentGuid: 'mia' }];
  // `inputs` comes last, so a spec's values go before the ones set here. An input that is not
  // named keeps the component's own default.
  const all = { allocation, covered: others, colorPalette: PanelColorPresets.blue, contextMenu: menu, ...inputs };
  for (const [name, value] of Object.entries(all)) fixture.componentRef.setInput(name, value);
  const removed = vi.fn();
  fixture.componentInstance.removed.subscribe(removed);
  fixture.detectChanges();
  fixture.detectChanges(); // the content has arrived
  const button: HTMLElement = fixture.nativeElement.querySelector('button');
  // After the sound has ended, the tile may still have promises to work off; `whenStable` waits
  // for them before a spec checks the outcome.
  const endSound = async () => {
    soundEnd$.next();
    await fixture.whenStable();
  };
  return { button, endSound, openFromGrid, menu, removed, toastService, lastTouched, others };
}

it('opens the path when its sound is over', async () => {
  const { button, endSound, openFromGrid } = setup();
  button.click();
  expect(openFromGrid).not.toHaveBeenCalled();
  await endSound();
  // The grid's id comes first, then that of the learning path, and not the allocation's 3. The
  // nested list also proves that there was just one call.
  expect(openFromGrid.mock.calls).toEqual([[2, 5]]);
});

it('does not when another tile was touched meanwhile', async () => {
  const { button, endSound, openFromGrid, lastTouched } = setup();
  button.click();
  // Happens between the click and the end of the sound, which is the moment at which the tile has
  // to notice that it was not the last one touched.
  lastTouched.tile = document.body;
  await endSound();
  expect(openFromGrid).not.toHaveBeenCalled();
});

it.each([{ readonly: true }, { canEdit: false }])('has no menu for %o', async (inputs) => {
  const { button, menu } = setup(inputs);
  button.dispatchEvent(new MouseEvent('contextmenu'));
  expect(menu.show).not.toHaveBeenCalled();
});

it.each([false, true])('takes the path of one person off the board; failing: %s', async (isFailing) => {
  const { button, menu, removed, toastService, others } = setup({}, isFailing);
  button.dispatchEvent(new MouseEvent('contextmenu'));
  // The entries are read only once the menu has been shown, as the model is not sure to be filled
  // right after the event.
  await vi.waitFor(() => expect(menu.show).toHaveBeenCalled());
  // The tile's own allocation comes first and the covered one after it. Both have an entry, though
  // only the upper tile can be seen.
  expect(menu.model.map(({ label }) => label)).toEqual([
    'Lernpfadzuweisung löschen: Unbekannter Teilnehmer, Kochen',
    'Lernpfadzuweisung löschen: Mia Wolf, Kochen',
  ]);
  // The second entry belongs to Mia Wolf, so the covered allocation has to go and not the one on
  // top.
  menu.model[1].command?.({});
  // On success there is one call with the very allocation that was covered. On failure there is
  // none, so the board keeps the tile.
  expect(removed.mock.calls).toEqual(isFailing ? [] : [[others[0]]]);
  // Looks at the toast that fits the outcome: one error if the deletion fails, one success if not.
  expect((isFailing ? toastService.error : toastService.success).mock.calls).toHaveLength(1);
});
