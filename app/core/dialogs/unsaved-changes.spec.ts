import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { EMPTY, type Observable, of } from 'rxjs';
import { ConfirmDialogResult } from './confirm-dialog-result';
import { Dialogs } from './dialogs';
import { protectChanges, unsavedChangesGuard } from './unsaved-changes';

const isChanged = signal(true);

@Component({ template: 'Editor' })
class EditorComponent {
  constructor() {
    protectChanges(isChanged);
  }
}

@Component({ template: 'Tafel' })
class BoardComponent {}

it.each<{ case: string; changed: boolean; answer: Observable<ConfirmDialogResult>; shown: string }>([
  { case: 'nothing has changed', changed: false, answer: EMPTY, shown: 'Tafel' },
  { case: 'they may go', changed: true, answer: of(ConfirmDialogResult.ACCEPT), shown: 'Tafel' },
  { case: 'somebody wants to keep them', changed: true, answer: of(ConfirmDialogResult.REJECT), shown: 'Editor' },
  { case: 'the question could not be asked', changed: true, answer: EMPTY, shown: 'Editor' },
])('changes hold their screen unless they may be lost: $case', async ({ changed, answer, shown }) => {
  TestBed.configureTestingModule({
    providers: [
      provideRouter([
        { path: 'edit', component: EditorComponent, canDeactivate: [unsavedChangesGuard] },
        { path: 'menu', component: BoardComponent },
      ]),
      { provide: Dialogs, useValue: { ask: () => answer } },
    ],
  });
  const closeTab = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  isChanged.set(changed);
  const harness = await RouterTestingHarness.create('/edit');
  expect(closeTab()).toBe(changed);
  await harness.navigateByUrl('/menu').catch(() => undefined);
  expect(harness.routeNativeElement?.textContent).toBe(shown);
  expect(closeTab()).toBe(shown === 'Editor');
});
