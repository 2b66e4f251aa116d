/*
 * Drives the device console through its maintenance button, with faked requests and a faked
 * desktop shell. One test follows a single terminal through a refused switch, switching on and
 * off, a VPN that fails while the screen is open and one that fails after it is gone. The steps
 * build on each other, since button state, VPN calls and error toasts carry over.
 */
import { TestBed } from '@angular/core/testing';
import { NEVER } from 'rxjs';
import { provideRouter } from '@angular/router';
import { DesktopShellService } from '../../core/platform/terminal/desktop-shell.service';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { DevicePinState } from '../../core/platform/terminal/device-pin-state';
import { KioskService } from '../../core/platform/terminal/kiosk.service';
import { ActivityService } from '../../core/session/activity/activity.service';
import { fakeServices } from '../../testing/core-service';
import { DeviceConsoleComponent } from './device-console.component';

it('shows maintenance as on only while the terminal allows it and its VPN stands', async () => {
  const openVpn = vi.fn();
  const requests = fakeServices([
    provideRouter([]),
    { provide: ActivityService, useValue: { homeLeftStanding$: NEVER } },
    { provide: DesktopShellService, useValue: { openVpn, closeVpn: vi.fn() } },
  ]);
  // The PIN has to be there before maintenance is switched; refuseVpn() expects to find it in the
  // request.
  TestBed.inject(DevicePinState).lastResult = { pin: '1234', isSuccessful: true };
  const errors = vi.spyOn(TestBed.inject(ToastService), 'error').mock.calls;
  // Counts when called, so toasts shown after this line are included.
  const refusals = () => errors.filter(([summary]) => summary === 'Die Fernwartung ist nicht möglich').length;
  const fixture = TestBed.createComponent(DeviceConsoleComponent);
  fixture.autoDetectChanges();
  const page = fixture.nativeElement as HTMLElement;
  const maintainance = () => page.querySelector('button')!;
  await fixture.whenStable();
  // Answers the question the component asks on creation; false means that maintenance starts as
  // off.
  requests.expectOne({ method: 'GET', url: 'http://proxy/admin/maintainance' }).flush(false);
  // Returns the button's label and the number of openVpn calls so far. The number is a running
  // total, which is why it stays 1 when maintenance is ended.
  const press = async (outcome: { status: number; statusText: string }) => {
    maintainance().click();
    requests.expectOne({ method: 'PUT', url: 'http://proxy/admin/maintainance' }).flush(null, outcome);
    await fixture.whenStable();
    return [maintainance().textContent?.trim(), openVpn.mock.calls.length];
  };
  expect(await press({ status: 403, statusText: 'Forbidden' })).toEqual(['Fernwartung zulassen', 0]);
  expect(await press({ status: 200, statusText: 'OK' })).toEqual(['Fernwartung deaktivieren', 1]);

  // Who ends it at once hears of no failure.
  expect(await press({ status: 200, statusText: 'OK' })).toEqual(['Fernwartung zulassen', 1]);
  expect(refusals()).toBe(0);

  // Plays the failing VPN: the sign turning false must lead to a request that withdraws the
  // permission.
  const refuseVpn = () => {
    TestBed.inject(KioskService).maintainanceEnabled$.next(false); // the shell could not open it
    const takenBack = requests.expectOne({ method: 'PUT', url: 'http://proxy/admin/maintainance' });
    expect(takenBack.request.body).toEqual({ isAllowed: false, pin: '1234' });
    takenBack.flush(null);
  };
  await press({ status: 200, statusText: 'OK' });
  refuseVpn();
  await fixture.whenStable();
  expect(maintainance().textContent?.trim()).toBe('Fernwartung zulassen');

  // Technicians don't wait for it; with the screen goes the PIN.
  await press({ status: 200, statusText: 'OK' });
  // Screen and PIN are gone before the VPN fails, yet the withdrawal must still carry 1234, so the
  // component has to remember the PIN from switching on.
  fixture.destroy();
  TestBed.inject(DevicePinState).lastResult = undefined;
  refuseVpn();
  // One for the failure with the screen open and one for the failure after it; ending maintenance
  // by hand added none.
  expect(refusals()).toBe(2);
});
