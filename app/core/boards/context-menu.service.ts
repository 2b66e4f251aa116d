import { Injectable } from '@angular/core';

/** What a context menu must be able to do. */
export interface Hideable {
  hide(): void;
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
}
