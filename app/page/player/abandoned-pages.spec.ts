/*
 * Runs AbandonedPages through a table of situations on a fake clock and sees whether it asks
 * PageExit to leave. A row's leftAfter is the number of minutes without anybody that the pages
 * bear; a row without it expects no exit within 119 minutes. Shell, staff settings and page state
 * are stubs, while UserPresence is the real one and learns of playing through watch.
 */
import { TestBed } from '@angular/core/testing';
import { DesktopShellService } from '../../core/platform/terminal/desktop-shell.service';
import { UserPresence } from '../../core/session/activity/user-presence';
import { UserService } from '../../core/session/current-user/user.service';
import { AbandonedPages } from './abandoned-pages';
import { PageExit } from './page-exit';
import { PageState } from './page-state';

const quiz = { hasTask: true };

it.each([
  { case: 'half a quiz is left', traits: quiz, leftAfter: 10 },
  { case: 'staff give people more time', traits: quiz, wayHome: 1800, leftAfter: 30 },
  { case: 'a live picture plays on and on', isPlaying: true, hasFrame: true, leftAfter: 240 },
  { case: 'somebody listens to a long story', traits: quiz, isPlaying: true },
  { case: 'somebody watches a long slide show', traits: { interval: 30 } },
  { case: 'staff let the pages stay', traits: quiz, staysOpen: true },
  { case: 'staff have switched the way home off', traits: quiz, wayHome: 0 },
  { case: 'the service says so by a negative time', traits: quiz, wayHome: -1 },
  { case: 'somebody thinks at home', traits: quiz, isAtHome: true },
])('gives a terminal back only where nobody comes back: $case', async (given) => {
  // The default of 120 seconds is below ABSENCE, so a quiz waits 600 seconds, which is 10 minutes;
  // 1800 seconds are above it and make 30.
  const { traits = {}, wayHome = 120, isPlaying, hasFrame, staysOpen, isAtHome, leftAfter } = given;
  vi.useFakeTimers();
  const leave = vi.fn();
  const frame = document.createElement('iframe');
  if (hasFrame) document.body.append(frame);
  TestBed.configureTestingModule({
    providers: [
      AbandonedPages,
      { provide: DesktopShellService, useValue: { isDesktopShell: !isAtHome } },
      { provide: UserService, useValue: { getAutoInactivityTimeOut: async () => wayHome } },
      { provide: PageExit, useValue: { leave } },
      {
        provide: PageState,
        useValue: { traits: () => traits, panel: () => ({ settings: { disableRootGridRedirectTimeOut: staysOpen } }) },
      },
    ],
  });
  TestBed.inject(UserPresence).watch(() => !!isPlaying);
  TestBed.inject(AbandonedPages);
  await vi.advanceTimersByTimeAsync(((leftAfter ?? 120) - 1) * 60_000);
  expect(leave).not.toHaveBeenCalled();
  // The check comes once a minute and wants more than the limit: minute 10 has exactly 600
  // seconds, so minute 11 is the first to leave. Three minutes from minute 9 reach it.
  await vi.advanceTimersByTimeAsync(leftAfter ? 180_000 : 0);
  expect(leave.mock.calls.length > 0).toBe(!!leftAfter);
  frame.remove();
  TestBed.resetTestingModule();
  vi.useRealTimers();
});
