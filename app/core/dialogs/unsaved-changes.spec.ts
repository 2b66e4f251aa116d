/*
 * Runs the guard and the protection of changes through real navigations, with an editor that
 * registers its changes and a fake dialog that gives the answer. The tests steer the editor
 * through signals they share, and read from the text on the screen whether it was left. Opening
 * the editor resets `isChanged` and the calls of `undo`, but not `isSaving`: a test that sets it
 * has to set it back.
 */
import { Component, inject, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { EMPTY, type Observable, of } from 'rxjs';
import { ConfirmDialogResult } from './confirm-dialog-result';
import { Dialogs } from './dialogs';
import { protectChanges, unsavedChangesGuard } from './unsaved-changes';

const isChanged = signal(true);
const isSaving = signal(false);
const undo = vi.fn(() => of(undefined));

@Component({ template: 'Editor' })
class EditorComponent {
  /**
   * `protectChanges` calls `inject`, so it has to run while the component is being constructed.
   */
  constructor() {
    protectChanges(isChanged, { isSaving, undo });
  }
}

@Component({ template: 'Tafel' })
class BoardComponent {}

async function openEditor(ask: () => Observable<ConfirmDialogResult>) {
  undo.mockClear();
  isChanged.set(true);
  TestBed.configureTestingModule({
    providers: [
      provideRouter([
        { path: 'edit', component: EditorComponent, canDeactivate: [unsavedChangesGuard] },
        { path: 'menu', component: BoardComponent },
        { path: 'home', component: BoardComponent, canActivate: [() => inject(Router).createUrlTree(['menu'])] },
      ]),
      { provide: Dialogs, useValue: { ask } },
    ],
  });
  return RouterTestingHarness.create('/edit');
}

it.each<{ case: string; changed: boolean; answer: Observable<ConfirmDialogResult>; shown: string }>([
  { case: 'nothing has changed', changed: false, answer: EMPTY, shown: 'Tafel' },
  { case: 'they may go', changed: true, answer: of(ConfirmDialogResult.ACCEPT), shown: 'Tafel' },
  { case: 'somebody wants to keep them', changed: true, answer: of(ConfirmDialogResult.REJECT), shown: 'Editor' },
  { case: 'the question could not be asked', changed: true, answer: EMPTY, shown: 'Editor' },
])('changes hold their screen unless they may be lost: $case', async ({ changed, answer, shown }) => {
  const harness = await openEditor(() => answer);
  isChanged.set(changed);
  // `dispatchEvent` gives false once a listener has called `preventDefault`, which works only on a
  // cancelable event. So true means that the page is held.
  const closeTab = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  expect(closeTab()).toBe(changed);
  await harness.navigateByUrl('/menu').catch(() => undefined);
  expect(harness.routeNativeElement?.textContent).toBe(shown);
  // After leaving, `isChanged` may still be true; the page is free because the destroyed editor
  // has removed its listener.
  expect(closeTab()).toBe(shown === 'Editor');
  expect(undo).toHaveBeenCalledTimes(shown === 'Editor' ? 0 : 1);
});

it('leaves for where somebody wanted to go once his work is stored, unasked', async () => {
  const ask = vi.fn(() => EMPTY);
  const harness = await openEditor(ask);
  isSaving.set(true);
  const leaving = harness.navigateByUrl('/menu');
  // Gives the router time to reach the guard, which then waits for `isSaving`.
  await new Promise((resolve) => setTimeout(resolve));
  expect(harness.routeNativeElement?.textContent).toBe('Editor');
  // The guard looks for changes once saving has ended. Were this still true then, it would ask,
  // and the empty answer would keep the editor.
  isChanged.set(false);
  isSaving.set(false);
  await leaving;
  expect(harness.routeNativeElement?.textContent).toBe('Tafel');
  expect(ask).not.toHaveBeenCalled();
});

it('asks once on a way that leads on to another screen', async () => {
  const ask = vi.fn(() => of(ConfirmDialogResult.ACCEPT));
  const harness = await openEditor(ask);
  // The redirect cancels the first navigation and starts a second, so the guard runs twice while
  // `isChanged` stays true. The consent has to outlast that cancellation.
  await harness.navigateByUrl('/home');
  expect(harness.routeNativeElement?.textContent).toBe('Tafel');
  expect(ask).toHaveBeenCalledOnce();
});
