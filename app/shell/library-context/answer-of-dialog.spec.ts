/*
 * Checks both ways in which a dialog's stream can end: with a value from its result output, or
 * empty because it was closed. A bare screen component lends its view container, and after either
 * end that container must hold nothing.
 */
import { Component, ViewContainerRef, inject, output } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { answerOfDialog } from './answer-of-dialog';

@Component({ selector: 'frontend-name-dialog', template: '' })
class NameDialogComponent {
  readonly named = output<string>();
  readonly closed = output<void>();
}

@Component({ template: '' })
class ScreenComponent {
  readonly view = inject(ViewContainerRef);
}

it.each([
  ['with its result', (dialog: NameDialogComponent) => dialog.named.emit('Anna'), 'Anna'],
  ['without one when it is closed', (dialog: NameDialogComponent) => dialog.closed.emit(), 'nothing'],
])('a dialog answers %s, and goes', async (_, press, expected) => {
  const fixture = TestBed.createComponent(ScreenComponent);
  const { view } = fixture.componentInstance;
  const answer$ = answerOfDialog(
    view,
    async () => NameDialogComponent,
    (dialog) => {
      // Delayed, since answerOfDialog subscribes to the outputs only after this callback has
      // returned, and an output doesn't repeat what it emitted before.
      setTimeout(() => press(dialog));
      return dialog.named;
    },
  );
  expect(await firstValueFrom(answer$, { defaultValue: 'nothing' })).toBe(expected);
  expect(view.length).toBe(0);
});
