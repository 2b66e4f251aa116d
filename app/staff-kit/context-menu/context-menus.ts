import { type ComponentRef, DOCUMENT, Injectable, Injector, inject } from '@angular/core';
import type { MenuItem } from 'primeng/api';
import { ContextMenu } from 'primeng/contextmenu';
import type { Subscription } from 'rxjs';
import { Dialogs } from '../../core/dialogs/dialogs';
import { attachComponent } from '../../shell/overlays/attach-component';

/** Shows context menus, one at a time. No screen needs a menu in its template. */
@Injectable({ providedIn: 'root' })
export class ContextMenus {
  private readonly injector = inject(Injector);
  private readonly document = inject(DOCUMENT);
  private readonly dialogs = inject(Dialogs);
  private menu?: ComponentRef<ContextMenu>;
  private leaving?: Subscription;
  /** Had the focus when the menu was opened. */
  private asked: Element | null = null;

  /** Opens the menu where the event happened. Without entries there is none, not even the browser's own. */
  open(event: MouseEvent, entries: readonly MenuItem[]): void {
    event.preventDefault();
    // Never the former one again: while it fades out, it would take the new entries with it.
    this.close();
    if (!entries.length) return;
    this.asked = this.document.activeElement;
    const menu = (this.menu = this.create());
    menu.setInput(
      'model',
      entries.map((entry) => this.withFocusReturned(entry)),
    );
    menu.instance.show(event);
    // It is about something that the next screen doesn't show.
    this.leaving = this.dialogs.leavingScreen().subscribe(() => this.close());
  }

  /** A finger that rests opens the menu, and may go on to drag something. */
  close(): void {
    this.leaving?.unsubscribe();
    this.menu?.destroy();
    this.menu = undefined;
  }

  private create(): ComponentRef<ContextMenu> {
    const menu = attachComponent(ContextMenu, this.injector);
    menu.setInput('appendTo', 'body');
    menu.instance.onHide.subscribe(() => {
      // Closed with the keyboard; whoever has clicked elsewhere stays there.
      if (this.document.activeElement?.closest('.p-contextmenu')) this.returnFocus();
    });
    return menu;
  }

  /** A dialog that an entry opens gives the focus back in the end: not to the menu, which has gone by then. */
  private withFocusReturned(entry: MenuItem): MenuItem {
    const { command, items } = entry;
    return {
      ...entry,
      items: items?.map((item) => this.withFocusReturned(item)),
      command: (click) => {
        this.returnFocus();
        command?.(click);
      },
    };
  }

  private returnFocus(): void {
    if (this.asked instanceof HTMLElement) this.asked.focus({ preventScroll: true });
  }
}
