import { Injectable } from '@angular/core';

/** The menu entry that opens the editor of a board's views. */
@Injectable({ providedIn: 'root' })
export class GridViewEntryContextMenuService {
  setGrid(_gridId: number): void {}
}
