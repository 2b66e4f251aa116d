import { Injectable } from '@angular/core';
import type { MenuItem } from 'primeng/api';
import { type Observable, Subject } from 'rxjs';

export interface ContextMenuRequest {
  /** Says where the menu opens. */
  event: MouseEvent;
  menuItems: MenuItem[];
}

/** Asks the media pool's screen to show its one context menu. */
@Injectable({ providedIn: 'root' })
export class MediaPoolContextMenuService {
  private readonly requests = new Subject<ContextMenuRequest>();

  showContextMenu(event: MouseEvent, menuItems: MenuItem[]): void {
    this.requests.next({ event, menuItems });
  }

  onShow$(): Observable<ContextMenuRequest> {
    return this.requests.asObservable();
  }
}
