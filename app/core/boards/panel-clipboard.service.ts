import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, type Observable } from 'rxjs';
import { UserService } from '../session/current-user/user.service';

export interface PanelClipboardEntry {
  /** Panel id. */
  id: number;
  /** Cut panels are moved by the paste, others copied. */
  isCut: boolean;
}

interface StoredEntry extends PanelClipboardEntry {
  person: string;
  since: number;
}

/** Entry of the browser's storage: templates and participants' boards open in tabs of their own. */
const STORAGE_KEY = 'panelClipboard';
/** Milliseconds. Pages that open later begin with an empty clipboard: nobody knows any more why a tile is still marked. */
const KEPT_FOR = 3_600_000;

/** The panel that was copied or cut, until an empty place takes it, in whatever tab. */
@Injectable({ providedIn: 'root' })
export class PanelClipboardService {
  private readonly userService = inject(UserService);
  private readonly entry$ = new BehaviorSubject(this.read());

  readonly panelId$: Observable<PanelClipboardEntry | undefined> = this.entry$.asObservable();

  constructor() {
    window.addEventListener('storage', ({ key }) => key === STORAGE_KEY && this.entry$.next(this.read()));
  }

  copyPanelId(id: number): void {
    this.keep({ id, isCut: false });
  }

  cutPanelId(id: number): void {
    this.keep({ id, isCut: true });
  }

  /** Gives the panel and empties the clipboard: it is pasted once. */
  popPanelId(): PanelClipboardEntry | undefined {
    const entry = this.entry$.value;
    this.keep(undefined);
    return entry;
  }

  private keep(entry: PanelClipboardEntry | undefined): void {
    if (entry) localStorage.setItem(STORAGE_KEY, JSON.stringify({ ...entry, person: this.userService.person(), since: Date.now() }));
    else localStorage.removeItem(STORAGE_KEY);
    this.entry$.next(entry);
  }

  /** What somebody else has copied here isn't offered. */
  private read(): PanelClipboardEntry | undefined {
    const stored = JSON.parse(localStorage.getItem(STORAGE_KEY) ?? 'null') as StoredEntry | null;
    if (stored?.person !== this.userService.person() || Date.now() - stored.since > KEPT_FOR) return undefined;
    return { id: stored.id, isCut: stored.isCut };
  }
}
