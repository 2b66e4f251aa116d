/*
 * Drives the dialog through the buttons it renders and checks what the subscribers of `open`
 * receive. `setup` sets the inputs before change detection starts and hands back helpers that
 * share one fixture: `ask` opens the dialog and collects the answers of one subscriber, `press`
 * clicks a button by its name. The cases cover both sets of buttons, closing by the cross, and a
 * question asked from within an answer.
 */
import { TestBed } from '@angular/core/testing';
import { providePrimeNG } from 'primeng/config';
import { ConfirmDialogResult } from '../../core/dialogs/confirm-dialog-result';
import { kitConfig } from '../theme/kit';
import { ConfirmDialogComponent } from './confirm-dialog.component';

function setup(inputs: { cancelable?: boolean; description?: string } = {}) {
  TestBed.configureTestingModule({ providers: [providePrimeNG(kitConfig)] });
  const fixture = TestBed.createComponent(ConfirmDialogComponent);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  fixture.autoDetectChanges();
  const ask = () => {
    const answers: ConfirmDialogResult[] = [];
    fixture.componentInstance.open().subscribe((answer) => answers.push(answer));
    return answers;
  };
  // Looks through the whole document, since the window is appended to the body and not to the
  // fixture. The aria-label finds buttons without visible text.
  const button = (name: string) =>
    [...document.querySelectorAll('button')].find(
      (candidate) => candidate.textContent?.trim() === name || candidate.getAttribute('aria-label') === name,
    );
  const press = async (name: string) => {
    await fixture.whenStable();
    button(name)?.click();
  };
  return { fixture, ask, button, press };
}

it.each([
  { cancelable: false, press: 'Ja', result: ConfirmDialogResult.ACCEPT },
  { cancelable: false, press: 'Nein', result: ConfirmDialogResult.REJECT },
  { cancelable: false, press: 'Schließen', result: ConfirmDialogResult.REJECT },
  { cancelable: true, press: 'Abbrechen', result: ConfirmDialogResult.CANCEL },
  { cancelable: true, press: 'Schließen', result: ConfirmDialogResult.CANCEL },
])('answers once: $press, cancelable $cancelable', async ({ cancelable, press: name, result }) => {
  const { ask, button, press, fixture } = setup({ cancelable });
  // Both calls wait on the same subject, so a single press has to answer both.
  const [first, second] = [ask(), ask()];
  await fixture.whenStable();
  expect(button('Abbrechen') !== undefined).toBe(cancelable);
  await press(name);
  // A close that comes after the answer must add nothing: `isAnswered` is already set.
  fixture.componentInstance.onX();
  expect([first, second]).toEqual([[result], [result]]);
});

it.each([
  ['Ja', ConfirmDialogResult.ACCEPT],
  ['Schließen', ConfirmDialogResult.REJECT],
])('can ask again from within the answer "%s"', async (name, result) => {
  const { fixture, press } = setup();
  const answers: ConfirmDialogResult[] = [];
  const dialog = fixture.componentInstance;
  // The second `open` runs while the first answer is still being delivered. It must neither
  // receive that answer nor be closed by it.
  dialog.open().subscribe((first) => {
    answers.push(first);
    dialog.open().subscribe((second) => answers.push(second));
  });
  await press(name);
  await fixture.whenStable();
  expect(answers).toEqual([result]);
  await press('Nein');
  expect(answers).toEqual([result, ConfirmDialogResult.REJECT]);
});
