import { Directive, inject, output } from '@angular/core';
import { LongPress } from '../../shell/long-press';

/**
 * Tells that somebody wants the menu of an element: by right click, by a finger that rests on it or with the keyboard.
 * `<tr (menuRequest)="contextMenus.open($event, entriesOf(user))">`. On a list as a whole, the event's target tells the entry.
 */
@Directive({
  selector: '[menuRequest]',
  host: {
    'data-long-press': '300',
    '[style.user-select]': 'isTouchScreen ? "none" : null',
    '[style.-webkit-touch-callout]': '"none"',
    '(contextmenu)': 'menuRequest.emit($event)',
  },
})
export class MenuRequestDirective {
  readonly menuRequest = output<MouseEvent>();

  /** A resting finger would select text there; with a mouse people copy names from lists. */
  protected readonly isTouchScreen = matchMedia('(pointer: coarse)').matches;

  constructor() {
    inject(LongPress);
  }
}
