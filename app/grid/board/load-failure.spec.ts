/*
 * Checks on a simulated clock what LoadFailure shows and when it calls the retry it was given, and
 * which headline failureHeadline makes of a request and a status. The retry is a mock that reports
 * no new failure, so after it the screen stays empty unless a test calls show again.
 */
import { TestBed } from '@angular/core/testing';
import { failureHeadline } from './failure-headline';
import { LoadFailure } from './load-failure';

function setup() {
  TestBed.configureTestingModule({ providers: [LoadFailure] });
  const failure = TestBed.inject(LoadFailure);
  const retry = vi.fn();
  failure.show('grid', { message: 'Kein Netz', status: 503 }, retry);
  return { failure, retry };
}

beforeEach(() => vi.useFakeTimers());

it('tries again by itself', () => {
  const { failure, retry } = setup();
  expect(failure.fatalError()).toBe('Die Verbindung zum Dadez Server wurde unterbrochen.');
  // The first tick comes after one second and has 10 - 1 = 9 seconds left to tell, the ninth has
  // 1. Only the tenth reaches 0 and retries.
  const shown = [1, 2, 3, 4, 5, 6, 7, 8, 9].map(() => {
    vi.advanceTimersByTime(1000);
    return failure.fatalErrorAdditionalInfo();
  });
  expect([shown.at(0), shown.at(-1)]).toEqual(['Startebene wird in 9 Sekunden neu geladen.', 'Startebene wird in 1 Sekunden neu geladen.']);
  expect(retry).not.toHaveBeenCalled();
  vi.advanceTimersByTime(60_000);
  expect(retry).toHaveBeenCalledOnce();
  expect(failure.fatalError()).toBe('');
});

it('keeps the details open that somebody reads, as long as the same fails', () => {
  const { failure, retry } = setup();
  failure.toggleDetail();
  // The countdown runs out and empties the headline, but leaves the details as they are. It is
  // show that compares the messages: 'Kein Netz' again keeps them open, 'Gelöscht' closes them.
  vi.advanceTimersByTime(10_000);
  failure.show('grid', { message: 'Kein Netz', status: 503 }, retry);
  expect(failure.showDetailedError()).toBe(true);
  failure.show('grid', { message: 'Gelöscht', status: 404 }, retry);
  expect(failure.showDetailedError()).toBe(false);
});

it('tries again at once when the network is back, but only after a failure', () => {
  const { retry } = setup();
  // The first event clears the failure before it retries, so the second finds an empty headline
  // and does nothing.
  for (let times = 0; times < 2; times++) window.dispatchEvent(new Event('online'));
  expect(retry).toHaveBeenCalledOnce();
});

it('forgets the countdown with the failure', () => {
  const { failure, retry } = setup();
  failure.clear();
  vi.advanceTimersByTime(60_000);
  expect(retry).not.toHaveBeenCalled();
});

it.each([
  ['grid', 404, 'Die Startebene konnte nicht gefunden werden.'],
  ['id', 404, 'Die Id der Startebene konnte nicht gefunden werden.'],
  ['id', 504, 'Die Verbindung zum Dadez Server wurde unterbrochen.'],
  ['grid', 500, 'Beim Laden der Startebene ist ein server-seitiger Fehler aufgetreten.'],
  ['id', 403, 'Beim Ermitteln der Startebene ist ein client-seitiger Fehler aufgetreten.'],
  ['grid', 0, 'Beim Laden der Startebene ist ein unerwarteter Fehler aufgetreten.'],
] as const)('names the failure of the %s with status %i', (failedRequest, status, headline) => {
  expect(failureHeadline(failedRequest, status)).toBe(headline);
});
