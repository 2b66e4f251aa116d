/*
 * Runs an `action` behind a drawn button and checks what follows: one request at a time, the focus
 * given back, a message when it fails, and work that outlives its screen. Each request is a
 * subject that the test answers by hand, so the time between press and answer can be looked at.
 * Call `setup` first in a test: it empties the lists shared by the module.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { action } from './action';
import { ToastService } from './toast/toast.service';

let requests: Subject<string>[] = [];
let done: string[] = [];

@Component({
  template: '<button [disabled]="save.isRunning()" (click)="save.run()">Speichern</button>',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class EditorComponent {
  readonly save = action(
    () => {
      // One more per call of the work, so the length tells how often the service was asked.
      requests.push(new Subject<string>());
      return requests[requests.length - 1];
    },
    { failure: 'Das Bild konnte nicht gespeichert werden.', done: (name) => done.push(name) },
  );
}

function setup() {
  requests = [];
  done = [];
  const fixture = TestBed.createComponent(EditorComponent);
  // Only an element that is in the document can take the focus.
  document.body.append(fixture.nativeElement);
  fixture.autoDetectChanges();
  const button = fixture.nativeElement.querySelector('button') as HTMLButtonElement;
  const told: (string | undefined)[] = [];
  TestBed.inject(ToastService).toast$.subscribe((toast) => told.push(toast?.detail));
  return { fixture, button, told, save: fixture.componentInstance.save };
}

const answer = (request: Subject<string>, name: string) => {
  // The action keeps the value and hands it to `done` on completion, so both steps are needed.
  request.next(name);
  request.complete();
};

describe('an action', () => {
  it('runs once at a time, and keeps the focus', async () => {
    const { fixture, button, save } = setup();
    button.focus();
    save.run();
    save.run();
    await fixture.whenStable();
    expect([requests.length, button.disabled]).toEqual([1, true]);
    button.blur(); // as browsers do with a button that is disabled
    answer(requests[0], 'Küche');
    await fixture.whenStable();
    expect([done, button.disabled, document.activeElement]).toEqual([['Küche'], false, button]);
  });

  it.each([
    [0, 'keine Verbindung'],
    [403, 'fehlt das Recht'],
    [500, 'Das Bild konnte nicht gespeichert werden.'],
  ])('tells why it failed (%i), and can be tried again', async (status, words) => {
    const { told, save } = setup();
    save.run();
    requests[0].error(new HttpErrorResponse({ status }));
    expect(told).toEqual([expect.stringContaining(words)]);
    expect(told[0]).not.toContain('Http');
    // Starts only because the error has set `isRunning` back; the failed request stays in the
    // list, hence 2.
    save.run();
    expect(requests.length).toBe(2);
  });

  it('goes on when its screen is closed: only a failure is heard of', () => {
    const { fixture, told, save } = setup();
    save.run();
    fixture.destroy();
    expect(requests[0].observed).toBe(true);
    answer(requests[0], 'Küche');
    // `done` is skipped because the component's `DestroyRef` is destroyed.
    expect([done, told]).toEqual([[], []]);
  });
});
