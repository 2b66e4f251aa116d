/*
 * Checks when a setting is sent, in which order, and what is shown after a failure. A small
 * component creates the setting, because it needs an injection context and a screen that can be
 * destroyed; fake timers and hand-held answers decide when anything happens.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject, take } from 'rxjs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { systemSetting } from './system-setting';

/** Each request waits in `requests` for its answer. */
function setup(rest = 0) {
  vi.useFakeTimers();
  const requests: { value: number; answer: Subject<void> }[] = [];
  const stored = new Subject<number>();
  @Component({ template: '' })
  class ScreenComponent {
    readonly setting = systemSetting<number>(0, {
      read: () => stored.pipe(take(1)),
      write: (value) => {
        const answer = new Subject<void>();
        requests.push({ value, answer });
        return answer;
      },
      rest,
      messages: 'Die Zeit',
    });
  }
  const screen = TestBed.createComponent(ScreenComponent);
  const { setting } = screen.componentInstance;
  setting.load().subscribe();
  // Must follow the subscription, as a plain Subject doesn't repeat earlier values. From here on
  // 30 counts as stored.
  stored.next(30);
  const toasts: unknown[] = [];
  TestBed.inject(ToastService).toast$.subscribe((toast) => toasts.push(toast?.detail));
  return { screen, setting, stored, requests, toasts, sent: () => requests.map(({ value }) => value) };
}

it('sends a number once it has rested, and what still rests when the screen closes', () => {
  const { screen, setting, sent } = setup(1000);
  for (const seconds of [40, 50, 30]) setting.change(seconds);
  vi.advanceTimersByTime(1000);
  // Each change restarts the rest, so only the final 30 is looked at, and that equals what is
  // stored.
  expect(sent()).toEqual([]); // as it was
  setting.change(60);
  screen.destroy();
  expect(sent()).toEqual([60]);
  // The timer was cleared on closing, so 60 doesn't go out a second time.
  vi.advanceTimersByTime(1000);
  expect(sent()).toEqual([60]);
});

it('sends one change after the other, and tells of the last one only', () => {
  const { setting, requests, toasts, sent } = setup();
  for (const seconds of [1, 2, 3]) setting.change(seconds);
  expect(sent()).toEqual([1]);
  requests[0].answer.complete();
  // 2 was overwritten while 1 was on its way, so it is never sent.
  expect(sent()).toEqual([1, 3]);
  requests[1].answer.complete();
  expect(toasts).toEqual(['Die Zeit wurde gespeichert']);
});

it('shows what holds where a change could not be saved, unless somebody has gone on', () => {
  const { setting, requests, toasts, sent, stored } = setup();
  setting.change(1);
  requests[0].answer.error(new Error());
  expect(toasts).toEqual(['Die Zeit konnte nicht gespeichert werden']);
  stored.next(30);
  expect(setting.value()).toBe(30);
  setting.change(1);
  // After a failure nobody knows what is stored, so the same 1 may be sent again once 30 has been
  // read.
  expect(sent()).toEqual([1, 1]);
  requests[1].answer.error(new Error());
  setting.change(2);
  stored.next(30);
  // Changing to 2 ended the reading that the second failure began; its 30 arrives too late to
  // replace the 2.
  expect([setting.value(), sent()]).toEqual([2, [1, 1, 2]]);
});
