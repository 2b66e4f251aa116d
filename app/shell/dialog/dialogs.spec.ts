/*
 * Tests `Dialogs` together with the real windows: results, focus, double taps, navigation, unsaved
 * changes and failed loading. Two small components serve as contents, `setup` provides a focused
 * button as the place the focus must return to, and `follow` records what a stream delivers and
 * whether it has ended. Windows come and go asynchronously, so `shown` and `gone` poll the page,
 * while results and focus are mostly checked right after the event that causes them.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { type Observable, switchMap } from 'rxjs';
import { ConfirmDialogResult } from '../../core/dialogs/confirm-dialog-result';
import { Dialogs, injectDialog } from '../../core/dialogs/dialogs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { DialogFrameComponent } from './dialog-frame.component';
import { provideDialogWindows } from './provide-dialog-windows';

/**
 * Closes with its data followed by the typed text. The empty `input` listener is there to make
 * Angular check the template after typing; `field.value` is no signal, so the button would
 * otherwise stay disabled.
 */
@Component({
  imports: [DialogFrameComponent],
  template: `
    <frontend-dialog-frame confirmLabel="Weiter" [confirmDisabled]="field.value === ''" (confirm)="dialog.close(dialog.data + field.value)">
      <input #field (input)="(0)" />
    </frontend-dialog-frame>
  `,
})
class NameDialogComponent {
  protected readonly dialog = injectDialog<string, string>();
}

/**
 * Claims unsaved changes all the time, so each dismissal asks first, while `close(0)` goes through
 * directly. Its result 0 also shows that a falsy value is delivered and not taken for a missing
 * one.
 */
@Component({
  imports: [DialogFrameComponent],
  template: '<frontend-dialog-frame confirmLabel="Weiter" (confirm)="dialog.close(0)" />',
})
class ChangedDialogComponent {
  protected readonly dialog = injectDialog<undefined, number>();

  constructor() {
    this.dialog.protect(() => true);
  }
}

@Component({ template: '' })
class ScreenComponent {}

function setup() {
  // The catch-all route lets a test navigate to whatever address it likes.
  TestBed.configureTestingModule({
    providers: [provideDialogWindows(), provideRouter([{ path: '**', component: ScreenComponent }])],
  });
  const opener = document.createElement('button');
  // Clears away what an earlier test left in the body, so that `find` sees only the windows of
  // this one.
  document.body.replaceChildren(opener);
  opener.focus();
  const dialogs = TestBed.inject(Dialogs);
  const open = () => dialogs.open<string, string>(async () => NameDialogComponent, { header: 'Name', data: 'Frau ' });
  return { dialogs, opener, open };
}

/**
 * Subscribes at once and keeps the record up to date, so a test can compare it at any moment.
 */
function follow<T>(stream: Observable<T>) {
  const result = { values: [] as T[], hasEnded: false };
  const subscription = stream.subscribe({ next: (value) => result.values.push(value), complete: () => (result.hasEnded = true) });
  return { result, subscription };
}

const find = (name: string) =>
  [...document.querySelectorAll('button')].filter((button) => [button.textContent.trim(), button.ariaLabel].includes(name));
// The first dialog has the kit's code fetched.
const patience = { timeout: 10_000 };
const shown = (name: string) => vi.waitUntil(() => find(name)[0], patience);
/**
 * A closed window stays on the page during its motion, so its buttons have to be waited for.
 */
const gone = (name: string) => vi.waitUntil(() => !find(name).length, patience);

describe('a dialog', () => {
  it('delivers what it was closed with, and gives the focus back', async () => {
    const { open, opener } = setup();
    const { result } = follow(open());
    const confirm = await shown('Weiter');
    expect(confirm.disabled).toBe(true);
    const field = document.querySelector<HTMLInputElement>('.dialog-window input')!;
    field.focus();
    field.value = 'Sommer';
    field.dispatchEvent(new Event('input'));
    // Enter is ignored as long as confirming is disabled.
    await vi.waitUntil(() => !confirm.disabled);
    // It must bubble, because the frame around the field listens for it.
    field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
    // 'Frau ' from the data and 'Sommer' from the field, delivered within the key event itself.
    expect(result).toEqual({ values: ['Frau Sommer'], hasEnded: true });
    expect(document.activeElement).toBe(opener);
    await gone('Weiter');
  });

  it.each(['Abbrechen', 'Schließen'])('ends without a value: %s', async (button) => {
    const { result } = follow(setup().open());
    (await shown(button)).click();
    expect(result).toEqual({ values: [], hasEnded: true });
  });

  it('opens once for a double tap, and goes when nobody waits for it or the screen is left', async () => {
    const { open } = setup();
    // The second opening falls within the double-tap time, so it ends empty while the first stays
    // open.
    const [first, second] = [follow(open()), follow(open())];
    await shown('Weiter');
    expect([find('Weiter').length, first.result.hasEnded, second.result.hasEnded]).toEqual([1, false, true]);
    first.subscription.unsubscribe();
    await gone('Weiter');

    // The same dialog may open again straight away, since the one before no longer counts as open.
    const third = follow(open());
    await shown('Weiter');
    await TestBed.inject(Router).navigateByUrl('/menu/7');
    expect(third.result).toEqual({ values: [], hasEnded: true });
    await gone('Weiter');
  });

  it('asks before changes are lost, but no longer once they have been stored', async () => {
    const { dialogs, opener } = setup();
    const { result } = follow(dialogs.open(async () => ChangedDialogComponent, { header: 'Name' }));
    (await shown('Schließen')).click();
    await shown('Ja');
    // Closes the dialog with a result while the question still covers it. The question has to
    // vanish with it, and the focus must end on the opener, not in a removed window.
    find('Weiter')[0].click(); // as when a slow service answers
    await gone('Ja');
    expect(result).toEqual({ values: [0], hasEnded: true });
    expect(document.activeElement).toBe(opener);
  });

  it('says so when it can not be loaded', async () => {
    const { dialogs } = setup();
    // Subscribed before the dialog is opened, so the message can't be missed.
    const told = new Promise((resolve) => TestBed.inject(ToastService).toast$.subscribe((toast) => resolve(toast?.detail)));
    const { result } = follow(
      dialogs.open(() => Promise.reject(new TypeError('Failed to fetch dynamically imported module: x.js')), { header: '' }),
    );
    expect(await told).toContain('konnte nicht geladen werden');
    // A failed load reaches the caller as an ending without a value, not as an error.
    expect(result).toEqual({ values: [], hasEnded: true });
  });
});

it('asks a question with words of its own, and gives the focus back also after the dialog that follows', async () => {
  const { dialogs, opener, open } = setup();
  const { result } = follow(dialogs.ask({ caption: 'Löschen', description: 'Wirklich?', acceptLabel: 'Löschen' }));
  (await shown('Löschen')).click();
  expect(result).toEqual({ values: [ConfirmDialogResult.ACCEPT], hasEnded: true });
  expect(document.activeElement).toBe(opener);

  // The next dialog opens from within the answer, so the focus must be back on the opener before
  // that dialog remembers its place.
  follow(dialogs.ask({ caption: 'Weiter?', description: '' }).pipe(switchMap(open)));
  const yes = await shown('Ja');
  // A scripted click doesn't move the focus as a real press can, so it is moved by hand.
  yes.focus();
  yes.click();
  (await shown('Abbrechen')).click();
  expect(document.activeElement).toBe(opener);
});
