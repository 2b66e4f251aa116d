import { Injectable } from '@angular/core';
import type { MenuItem } from 'primeng/api';

/** What a context menu must be able to do. */
export interface Hideable {
  hide(): void;
}

/** A menu that all tiles of a board fill by turns. */
export interface SharedMenu extends Hideable {
  model?: MenuItem[] | null;
  show(event: Event): void;
}

/** Sees to it that only one of the registered context menus is open. */
@Injectable({ providedIn: 'root' })
export class ContextMenuService {
  private readonly menus = new Set<Hideable>();

  addContextMenu(menu: Hideable): void {
    this.menus.add(menu);
  }

  removeContextMenu(menu: Hideable): void {
    this.menus.delete(menu);
  }

  /** To be called by a menu that opens. */
  openContextMenu(menu: Hideable): void {
    for (const other of this.menus) if (other !== menu) other.hide();
  }

  /** The returned function is for when the tile goes: the menu closes with it, unless it belongs to another one by then. */
  openFor(entries: MenuItem[], menu: SharedMenu, event: Event): () => void {
    this.openContextMenu(menu);
    menu.model = entries;
    menu.show(event);
    return () => {
      if (menu.model === entries) menu.hide();
    };
  }
}
