/*
 * Listens to the two streams of the shortcut service for as long as the editor's screen lives. The
 * waiting state shows or clears a toast that lists the keys; of the actions, only save and exit is
 * handled here.
 */
import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter } from 'rxjs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { EditorExitTarget } from '../../core/navigation/editor-exit-target';
import { EditorSession } from '../editor-session';
import { EditorSaving } from '../screen/editor-saving';
import { ShortcutAction } from './shortcut-action';
import { ShortcutService, shortcuts } from './shortcut.service';

/** What the editor's screen itself does on shortcuts: it names the keys while one is awaited, and saves. */
@Injectable()
export class EditorShortcuts {
  constructor() {
    const [session, saving] = [inject(EditorSession), inject(EditorSaving)];
    const [toastService, { waitingForShortcut$, shortcuts$ }] = [inject(ToastService), inject(ShortcutService)];
    let isShown = false;
    waitingForShortcut$.pipe(takeUntilDestroyed()).subscribe((isWaiting) => {
      session.resetSelectedContents();
      isShown = isWaiting;
      if (!isWaiting) toastService.clear();
      else toastService.stickyInfo('Shortcut Aktiviert', shortcuts.map(({ description }) => description).join('\n'), false);
    });
    // The toast is sticky and would outlast the screen. The flag leaves other toasts alone when no
    // shortcut is awaited.
    inject(DestroyRef).onDestroy(() => isShown && toastService.clear());
    // The service ends the waiting before it tells the action, so the toast is cleared before
    // saving starts.
    shortcuts$
      .pipe(
        filter((action) => action === ShortcutAction.PANEL_EDIT_SAVE_AND_EXIT),
        takeUntilDestroyed(),
      )
      .subscribe(() => void saving.save(EditorExitTarget.Grid));
  }
}
