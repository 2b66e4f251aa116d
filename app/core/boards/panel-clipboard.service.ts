import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, type Observable } from 'rxjs';
import { UserService } from '../session/current-user/user.service';

export interface PanelClipboardEntry {
  /** Panel id. */
  id: number;
  /** Cut panels are moved by the paste, others copied. */
  isCut: boolean;
}

/** Entry of the browser's storage: templates and participants' boards open in tabs of their own. */
const STORAGE_KEY = 'panelClipboard';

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
    if (entry) localStorage.setItem(STORAGE_KEY, JSON.stringify({ ...entry, person: this.userService.person() }));
    else localStorage.removeItem(STORAGE_KEY);
    this.entry$.next(entry);
  }

  /** What somebody else has copied here isn't offered. */
  private read(): PanelClipboardEntry | undefined {
    const { person, ...entry } = JSON.parse(localStorage.getItem(STORAGE_KEY) ?? '{}') as Partial<PanelClipboardEntry & { person: string }>;
    return entry.id !== undefined && person === this.userService.person() ? { id: entry.id, isCut: !!entry.isCut } : undefined;
  }
}
