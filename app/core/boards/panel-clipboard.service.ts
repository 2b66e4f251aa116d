import { Injectable } from '@angular/core';
import { BehaviorSubject, type Observable } from 'rxjs';

export interface PanelClipboardEntry {
  /** Panel id. */
  id: number;
  /** Cut panels are moved by the paste, others copied. */
  isCut: boolean;
}

/** The panel that was copied or cut, until an empty place takes it. */
@Injectable({ providedIn: 'root' })
export class PanelClipboardService {
  private readonly entry$ = new BehaviorSubject<PanelClipboardEntry | undefined>(undefined);

  readonly panelId$: Observable<PanelClipboardEntry | undefined> = this.entry$.asObservable();

  copyPanelId(id: number): void {
    this.entry$.next({ id, isCut: false });
  }

  cutPanelId(id: number): void {
    this.entry$.next({ id, isCut: true });
  }

  /** Gives the panel and empties the clipboard: it is pasted once. */
  popPanelId(): PanelClipboardEntry | undefined {
    const entry = this.entry$.value;
    this.entry$.next(undefined);
    return entry;
  }
}
