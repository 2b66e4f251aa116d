/*
 * Checks that `PinService` turns whatever the terminal answers into exactly one `PinCheckResult`,
 * and that `DevicePinState` follows it. The rows replace both calls of `KioskService`; at the end
 * the guard's function has to wipe what the check left behind.
 */
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';
import { forgetDevicePin } from './device-console.guard';
import { DevicePinState, type PinCheckResult } from './device-pin-state';
import { KioskService } from './kiosk.service';
import { PinService } from './pin.service';

const unreachable = throwError(() => new Error('unreachable'));
const nextTryTime = new Date('2026-05-04T10:00:00Z');

it.each([
  ['a right PIN', of(true), unreachable, { isSuccessful: true }],
  ['a wrong PIN', of(false), of(nextTryTime), { isSuccessful: false, nextTryTime }],
  ['a wrong PIN whose next attempt nobody knows', of(false), unreachable, { isSuccessful: false }],
  ['a terminal without its proxy', unreachable, unreachable, { isSuccessful: false }],
])('always answers: %s', (_, check, next, answer) => {
  const kioskService = { checkPin: () => check, getNextPinAttemptTime: () => next };
  TestBed.configureTestingModule({ providers: [{ provide: KioskService, useValue: kioskService }] });
  const [pinService, state] = [TestBed.inject(PinService), TestBed.inject(DevicePinState)];
  // Starting from true makes the failing rows meaningful: a check that never wrote the flag would
  // leave it standing.
  state.hasValidPin = true; // from an earlier check

  const results: PinCheckResult[] = [];
  pinService.checkPin('1234').subscribe((result) => results.push(result));
  const result = { pin: '1234', ...answer };
  expect([results, pinService.lastResult, state.hasValidPin]).toEqual([[result], result, answer.isSuccessful]);

  // The cast allows a call without a guard's usual arguments, and the injection context lets
  // `inject` find the same state.
  TestBed.runInInjectionContext(() => (forgetDevicePin as () => boolean)());
  expect([pinService.lastResult, state.hasValidPin]).toEqual([undefined, false]);
});
