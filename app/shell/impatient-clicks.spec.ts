/*
 * Sends clicks with chosen click counts to five buttons and compares the order of those that got
 * through. The service only has to be injected, since its constructor installs the listener.
 */
import { TestBed } from '@angular/core/testing';
import { Dialogs } from '../core/dialogs/dialogs';
import { ImpatientClicks } from './impatient-clicks';

it('lets the second click of a double click delete nothing, press nothing that has only just come, and open no second window', () => {
  const dialogs = { openWindows: 0 };
  TestBed.configureTestingModule({ providers: [{ provide: Dialogs, useValue: dialogs }] });
  TestBed.inject(ImpatientClicks);
  const clicked: string[] = [];
  const button = (name: string) => {
    const element = document.createElement('button');
    element.addEventListener('click', () => clicked.push(name));
    return document.body.appendChild(element);
  };
  const click = (element: Element, detail: number) => element.dispatchEvent(new MouseEvent('click', { detail, bubbles: true }));
  const [more, bin, save, rename, add] = ['more', 'bin', 'save', 'rename', 'add'].map((name) => button(name));
  bin.innerHTML = '<span class="custom-icon-delete"></span>';
  add.dataset['once'] = '';
  // Runs after the service has noted 0 open windows, so the second click on this button finds 1
  // and is held back.
  rename.addEventListener('click', () => dialogs.openWindows++);
  click(more, 1);
  click(more, 2);
  // Belongs to the series that began on "more", so "save" doesn't get it.
  click(save, 3);
  click(bin, 1);
  click(bin, 2);
  click(save, 1);
  // A count of 0, as from the keyboard, starts a new series, so even the bin reacts.
  click(bin, 0);
  click(rename, 1);
  click(rename, 2);
  click(add, 1);
  click(add, 2);
  expect(clicked).toEqual(['more', 'more', 'bin', 'save', 'bin', 'rename', 'add']);
});
