/*
 * Sends real key events through the DOM and records what both streams tell in one list, so that
 * their order is checked, too.
 */
import { TestBed } from '@angular/core/testing';
import { Dialogs } from '../../core/dialogs/dialogs';
import { ShortcutAction } from './shortcut-action';
import { ShortcutService } from './shortcut.service';

it('awaits a second key after Ctrl+M, which then does nothing else', () => {
  TestBed.configureTestingModule({ providers: [ShortcutService] });
  const service = TestBed.inject(ShortcutService);
  const told: (boolean | ShortcutAction)[] = [];
  service.waitingForShortcut$.subscribe((isWaiting) => told.push(isWaiting));
  service.shortcuts$.subscribe((action) => told.push(action));
  /** Whether the key has its usual effect. */
  const press = (code: string, ctrlKey = false, target = document.body) => {
    // Being cancelable, the event makes dispatchEvent return false once a listener has prevented
    // its default; bubbling takes it up to the window.
    const event = new KeyboardEvent('keydown', { code, ctrlKey, cancelable: true, bubbles: true });
    return target.dispatchEvent(event);
  };
  const fieldWithOwnKeys = document.body.appendChild(document.createElement('input'));
  fieldWithOwnKeys.addEventListener('keydown', (event) => event.stopPropagation());

  expect(press('KeyM', true, fieldWithOwnKeys)).toBe(true);
  expect(press('KeyB')).toBe(true);
  press('KeyM', true);
  press('KeyM', true);
  // An unknown key is swallowed and the waiting goes on; B ends it, and the next B is an ordinary
  // key again.
  expect([press('KeyX'), press('KeyB'), press('KeyB')]).toEqual([false, false, true]);
  expect(told).toEqual([true, false, ShortcutAction.PANEL_EDIT_ADD_IMAGE]);

  press('KeyM', true);
  expect(press('Escape')).toBe(false);
  expect(told.slice(3)).toEqual([true, false]);

  const closeWindow = TestBed.inject(Dialogs).noteOpen();
  expect([press('KeyM', true), press('KeyB')]).toEqual([true, true]);
  closeWindow();

  // Destroyed while a key is awaited, the service must no longer swallow it.
  press('KeyM', true);
  TestBed.resetTestingModule();
  expect(press('KeyB')).toBe(true);
});
