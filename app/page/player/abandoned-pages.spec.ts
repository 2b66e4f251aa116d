import { TestBed } from '@angular/core/testing';
import { DesktopShellService } from '../../core/platform/terminal/desktop-shell.service';
import { UserPresence } from '../../core/session/activity/user-presence';
import { AbandonedPages } from './abandoned-pages';
import { PageExit } from './page-exit';
import { PageState } from './page-state';

const minutes = (count: number) => count * 60_000;

it.each([
  { case: 'half a quiz is left', isTerminal: true, leftAfter: 10 },
  { case: 'a live picture plays on and on', isTerminal: true, isPlaying: true, leftAfter: 60 },
  { case: 'staff let the pages stay', isTerminal: true, staysOpen: true, leftAfter: undefined },
  { case: 'somebody thinks at home', isTerminal: false, leftAfter: undefined },
])('gives a terminal back: $case', ({ isTerminal, isPlaying, staysOpen, leftAfter }) => {
  vi.useFakeTimers();
  const leave = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      AbandonedPages,
      { provide: DesktopShellService, useValue: { isDesktopShell: isTerminal } },
      { provide: PageExit, useValue: { leave } },
      { provide: PageState, useValue: { panel: () => ({ settings: { disableRootGridRedirectTimeOut: staysOpen } }) } },
    ],
  });
  TestBed.inject(UserPresence).watch(() => !!isPlaying);
  TestBed.inject(AbandonedPages);
  vi.advanceTimersByTime(minutes((leftAfter ?? 120) - 1));
  expect(leave).not.toHaveBeenCalled();
  vi.advanceTimersByTime(minutes(leftAfter ? 3 : 0));
  expect(leave.mock.calls.length > 0).toBe(!!leftAfter);
  TestBed.resetTestingModule();
  vi.useRealTimers();
});
