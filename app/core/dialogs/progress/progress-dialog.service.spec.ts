/*
 * Drives the progress service through whole runs: tasks are added, the dialog is shown, then the
 * tasks end. Each end of a task makes the service work out the overall status anew, and that
 * status with the options of `show` decides whether the dialog appears, counts down or closes.
 * Closing empties the list and sets the status back to pending.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { EMPTY, NEVER, of, Subject, throwError } from 'rxjs';
import { ProgressDialogService } from './progress-dialog.service';
import { ProgressTaskStatus } from './progress-task';

const { Pending, InProgress, Failed } = ProgressTaskStatus;

function setup() {
  const service = new ProgressDialogService();
  const state = { isVisible: false };
  // Delivers the present value at once and then each change, so `state` is up to date without
  // waiting.
  service.visible$.subscribe((isVisible) => (state.isVisible = isVisible));
  return { service, state };
}

describe('ProgressDialogService', () => {
  // The countdown runs on `setInterval`; the tests move its seconds on by hand.
  beforeEach(() => vi.useFakeTimers());

  it('shows nothing without tasks', () => {
    const warned = vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    const { service, state } = setup();
    service.show();
    expect([state.isVisible, service.message, warned.mock.calls.length]).toEqual([false, '', 1]);
    warned.mockRestore();
  });

  it('follows operations and closes when all have succeeded', () => {
    const { service, state } = setup();
    const copying = new Subject<number>();
    // Nothing runs yet: a task starts when its returned operation is subscribed to.
    const operations = [service.addTaskOfObservable('Taste kopieren', copying), service.addTaskOfObservable('Seite kopieren', EMPTY)];
    service.show('Kopieren', { autoCloseOnSuccess: 0 });
    expect([state.isVisible, service.message, service.overallStatus]).toEqual([true, 'Kopieren', Pending]);
    const values: number[] = [];
    operations[0].subscribe((value) => values.push(value));
    operations[1].subscribe();
    // The empty operation has already succeeded by completing; the copying one still runs, and
    // that decides.
    expect(service.overallStatus).toBe(InProgress);
    // A first value is enough for success, though the subject never completes. Now both have
    // succeeded, and 0 closes the dialog within this call.
    copying.next(7);
    expect(values).toEqual([7]);
    expect([state.isVisible, service.tasks.length, service.overallStatus]).toEqual([false, 0, Pending]);
  });

  it.each([
    ['a failed request', throwError(() => ({ status: 409, message: 'belegt' })), '(409) belegt'],
    ['a refusal', throwError(() => new HttpErrorResponse({ status: 403 })), 'Dazu fehlt das Recht.'],
    ['an error of our own', throwError(() => new Error('leer')), 'leer'],
    ['a cancelled operation', NEVER, 'Abgebrochen'],
  ])('tells why a task failed: %s', (_case, operation, message) => {
    const { service } = setup();
    // Never starts, and must not keep the overall status from being failed.
    service.addTask('wartet');
    service
      .addTaskOfObservable('läuft', operation)
      .subscribe({ error: () => undefined })
      .unsubscribe();
    // Unsubscribing ends the operation that never answers as cancelled; for the others the message
    // of their error stays.
    expect(service.tasks[1]).toMatchObject({ status: Failed, errorMessage: message });
    expect(service.overallStatus).toBe(Failed);
  });

  it('shows itself only for a failure when asked to', () => {
    const { service, state } = setup();
    const [first, second] = [service.addTask('a'), service.addTask('b')];
    service.show('Import', { onlyShowOnError: true });
    first.complete(true);
    expect(state.isVisible).toBe(false);
    second.complete(false, 'Datei fehlt');
    // Comes too late: the task keeps its first end, so the status stays failed.
    second.complete(true);
    expect([state.isVisible, service.overallStatus]).toEqual([true, Failed]);
  });

  it('counts down before it closes, and stops counting when a task starts', () => {
    const { service, state } = setup();
    const task = service.addTask('a');
    service.show('Import', { autoCloseOnSuccess: 3 });
    task.complete(true);
    const shown: unknown[] = [];
    for (let second = 0; second < 3; second++) {
      // `closeIn` leaves out the current second: 3 begins as 2 and is noted as 3. The tick that
      // finds 0 closes the dialog.
      shown.push((service.closeIn ?? NaN) + 1);
      vi.advanceTimersByTime(1000);
    }
    expect([shown, state.isVisible, service.closeIn]).toEqual([[3, 2, 1], false, undefined]);

    service.addTask('b').complete(true);
    service.show('Import');
    service.closeAutomatically(2);
    // A running task makes the overall status in progress, which stops the countdown of 2 seconds.
    service.addTask('c').start();
    vi.advanceTimersByTime(60_000);
    expect(state.isVisible).toBe(true);
  });

  it('stays closed when a task of a closed run ends', () => {
    const { service, state } = setup();
    const running = service.addTaskOfObservable('a', of(1));
    service.show('Import', { autoCloseOnSuccess: 0 });
    service.close();
    // The task still reports, but the list is empty and the options are gone: the status is
    // pending, and nothing opens or closes.
    running.subscribe();
    expect([state.isVisible, service.overallStatus]).toEqual([false, Pending]);
  });
});
