import { Injectable, NgZone, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subject, fromEvent } from 'rxjs';
import { Dialogs } from '../../core/dialogs/dialogs';
import { ShortcutAction } from './shortcut-action';

/** By the key's place on the keyboard, whatever is printed there. */
export const shortcuts: readonly { shortcut: ShortcutAction; key: string; description: string }[] = [
  { shortcut: ShortcutAction.PANEL_EDIT_ADD_IMAGE, key: 'KeyB', description: '[B] Bild hinzufügen' },
  { shortcut: ShortcutAction.PANEL_EDIT_ADD_TEXT, key: 'KeyT', description: '[T] Text hinzufügen' },
  { shortcut: ShortcutAction.PANEL_EDIT_ADD_VIDEO, key: 'KeyV', description: '[V] Video hinzufügen' },
  { shortcut: ShortcutAction.PANEL_EDIT_ADD_PDF, key: 'KeyP', description: '[P] Pdf hinzufügen' },
  { shortcut: ShortcutAction.PANEL_EDIT_ADD_AUDIO, key: 'KeyA', description: '[A] (Übergangs-)Audio hinzufügen' },
  { shortcut: ShortcutAction.PANEL_EDIT_ADD_WEB, key: 'KeyW', description: '[W] Webseite hinzufügen' },
  { shortcut: ShortcutAction.PANEL_EDIT_ADD_LINK, key: 'KeyL', description: '[L] Link hinzufügen' },
  { shortcut: ShortcutAction.PANEL_EDIT_SAVE_AND_EXIT, key: 'KeyS', description: '[S] Speichern und Verlassen' },
  { shortcut: ShortcutAction.PANEL_EDIT_DUPLICATE_CURRENT_SELECTION, key: 'KeyD', description: '[D] Aktuelle Auswahl duplizieren' },
  { shortcut: ShortcutAction.PANEL_EDIT_REMOVE_CURRENT_SELECTION, key: 'Delete', description: '[Entf] Aktuelle Auswahl entfernen' },
  { shortcut: ShortcutAction.CANCEL_SHORTCUT, key: 'Escape', description: '[Esc] Shortcut abbrechen' },
];

/** Shortcuts of two strokes: Ctrl+M, then one of the keys above. The editor's screen provides it, so they end with that. */
@Injectable()
export class ShortcutService {
  private readonly zone = inject(NgZone);
  private readonly dialogs = inject(Dialogs);
  private readonly actions = new Subject<ShortcutAction>();
  private readonly waiting = new Subject<boolean>();

  readonly shortcuts$ = this.actions.asObservable();
  /** True after Ctrl+M, false after one of the keys. */
  readonly waitingForShortcut$ = this.waiting.asObservable();
  private shortcutsEnabled = false;

  constructor() {
    const keys = (capture: boolean) => fromEvent<KeyboardEvent>(window, 'keydown', { capture }).pipe(takeUntilDestroyed());
    this.zone.runOutsideAngular(() => {
      // Before anybody else: the awaited key does nothing but what it is awaited for.
      keys(true).subscribe((event) => this.shortcutsEnabled && this.choose(event));
      // After everybody else: some fields keep their keys to themselves.
      keys(false).subscribe((event) => isStart(event) && !this.dialogs.isOpen() && this.arm(event));
    });
  }

  private arm(event: KeyboardEvent): void {
    event.preventDefault();
    if (!this.shortcutsEnabled) this.setWaiting(true);
  }

  private choose(event: KeyboardEvent): void {
    // Nothing shall happen to the page behind it.
    if (this.dialogs.isOpen()) return this.setWaiting(false);
    event.preventDefault();
    const chosen = shortcuts.find(({ key }) => key === event.code);
    if (!chosen) return;
    this.setWaiting(false);
    if (chosen.shortcut !== ShortcutAction.CANCEL_SHORTCUT) this.zone.run(() => this.actions.next(chosen.shortcut));
  }

  private setWaiting(isWaiting: boolean): void {
    this.shortcutsEnabled = isWaiting;
    this.zone.run(() => this.waiting.next(isWaiting));
  }
}

function isStart({ ctrlKey, code }: KeyboardEvent): boolean {
  return ctrlKey && code === 'KeyM';
}
