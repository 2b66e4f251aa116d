/*
 * Checks that deleting learning paths is asked about only when there are some, and that the answer
 * decides whether the observable emits. The dialog is the real one, so the tests look for its
 * buttons in the document and click them.
 */
import { TestBed } from '@angular/core/testing';
import { Dialogs } from '../../core/dialogs/dialogs';
import { provideDialogWindows } from '../../shell/dialog/provide-dialog-windows';
import { LearningPathDialogUtility } from './learning-path-dialog-utility';

describe('the question before learning paths are deleted', () => {
  const setup = () => {
    TestBed.configureTestingModule({ providers: [provideDialogWindows()] });
    return new LearningPathDialogUtility(TestBed.inject(Dialogs));
  };
  // Polls, because the dialog's code is loaded by a dynamic import and its buttons appear later.
  const button = (label: string) =>
    vi.waitUntil(() => [...document.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === label), 10_000);

  it('is not asked when there are none', () => {
    const answered = vi.fn();
    setup().shouldDeletePathsWherePanelIsRequired([], 'Löschen der Taste', 'Löschen').subscribe(answered);
    expect(answered).toHaveBeenCalledOnce();
  });

  it.each([
    ['Löschen', 1],
    ['Abbrechen', 0],
  ])('lets the action go on only when it is confirmed: %s', async (label, answers) => {
    const answered = vi.fn();
    // Resolves on completion, which comes after either button; only then does a count of 0 prove
    // anything.
    const ended = new Promise<void>((resolve) =>
      setup()
        .shouldDeletePathsWherePanelIsRequired(['Kochen', 'Backen'], 'Löschen der Taste', 'Löschen')
        .subscribe({ next: answered, complete: resolve }),
    );
    (await button(label)).click();
    await ended;
    expect(answered).toHaveBeenCalledTimes(answers);
  });
});
