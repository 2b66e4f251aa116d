/*
 * Checks that the selection dialog counts and loads with the same search, and that it answers its
 * caller once even when loading fails. setup puts a fake in place of the protocol service, with a
 * count of 3, opens the dialog and returns the spies together with a way to press buttons.
 */
import { TestBed } from '@angular/core/testing';
import { type Observable, of, throwError } from 'rxjs';
import { PanelLogService } from '../../page/panel-log.service';
import { fakeServices } from '../../testing/core-service';
import { PanelLogSelectionDialogComponent } from './panel-log-selection-dialog.component';

const participants = ['erika', 'mia'].map((id) => ({ id, name: id }));
/**
 * Months count from 0: this is 5 March, and endTime is the last millisecond of 8 March.
 */
const startTime = new Date(2024, 2, 5);
const endTime = new Date(2024, 2, 8, 23, 59, 59, 999);

async function setup(inputs: object, logs: Observable<unknown>) {
  const service = { getLogCount: vi.fn(() => of(3)), getLogs: vi.fn(() => logs) };
  fakeServices([{ provide: PanelLogService, useValue: service }]);
  const fixture = TestBed.createComponent(PanelLogSelectionDialogComponent);
  for (const [name, value] of Object.entries({ participants, startTime, endTime, ...inputs })) {
    fixture.componentRef.setInput(name, value);
  }
  const chosen = vi.fn();
  // Subscribed before a button is pressed, because the dialog doesn't replay its answer to
  // latecomers.
  fixture.componentInstance.open().subscribe(chosen);
  fixture.autoDetectChanges();
  const press = async (name: string) => {
    const buttons = () => [...document.querySelectorAll('button')];
    // expect.fail throws, which makes waitFor try again until the button is there. The whole
    // document is looked through, not just the fixture.
    const button = await vi.waitFor(() => buttons().find(({ textContent }) => textContent?.trim() === name) ?? expect.fail());
    button.click();
  };
  return { service, chosen, press };
}

// In the last case both known participants are chosen, in another order than in the list, and
// still count as everybody.
it.each([
  { case: 'a group', inputs: { groupFilter: { id: 'cooks' } }, people: { groups: ['cooks'] } },
  {
    case: 'participants, whatever the group',
    inputs: { groupFilter: { id: 'cooks' }, participantFilter: ['erika'] },
    people: { users: ['erika'] },
  },
  { case: 'everybody', inputs: { participantFilter: ['mia', 'erika'] }, people: {} },
])('counts and gives the protocols of $case', async ({ inputs, people }) => {
  const { service, chosen, press } = await setup(inputs, of(['a protocol']));
  await vi.waitFor(() => expect(document.body.textContent).toContain('Protokolle in Auswahl: 3'));
  await press('Exportieren');
  // lastCall holds the arguments of a call as an array, hence the search inside one.
  const search = [{ ...people, userType: 'student', startTime, endTime }];
  expect(service.getLogCount.mock.lastCall).toEqual(search);
  expect(service.getLogs.mock.lastCall).toEqual(search);
  expect(chosen).toHaveBeenCalledExactlyOnceWith(['a protocol']);
});

it('gives nothing when the protocols cannot be had, so that nobody goes on waiting', async () => {
  const { chosen, press } = await setup(
    {},
    throwError(() => new Error()),
  );
  // Counting still works in this test; getLogs alone fails.
  await vi.waitFor(() => expect(document.body.textContent).toContain('Protokolle in Auswahl: 3'));
  await press('Exportieren');
  expect(chosen).toHaveBeenCalledExactlyOnceWith([]);
});
