/*
 * Checks that a dialog's result reaches whoever subscribed to `open`, and that closing without one
 * ends the stream with no value.
 */
import { Component } from '@angular/core';
import type { DialogService } from 'primeng/dynamicdialog';
import { Subject } from 'rxjs';
import { DialogOpener } from './dialog-opener';

@Component({ template: '' })
class QuestionComponent {}

it.each([
  { closedWith: 'Pfad', values: ['Pfad'] },
  { closedWith: undefined, values: [] },
  { closedWith: '', values: [] },
])('delivers what a dialog was closed with ($closedWith), if anything', ({ closedWith, values }) => {
  const onClose = new Subject();
  const open = () => ({ onClose, onDestroy: new Subject() });
  // Stays empty where nothing is delivered, so the end of the stream is noted apart from it.
  const received: unknown[] = [];
  let isCompleted = false;
  new DialogOpener({ open } as unknown as DialogService)
    .open(QuestionComponent, 'Lernpfad auswählen')
    .subscribe({ next: (value) => received.push(value), complete: () => (isCompleted = true) });
  onClose.next(closedWith);
  expect([received, isCompleted]).toEqual([values, true]);
});
