import { Injectable } from '@angular/core';
import { BehaviorSubject, type Observable } from 'rxjs';

/** The name of the panel that is open in the editor: typed by hand, or taken from the panel's contents. */
@Injectable({ providedIn: 'root' })
export class PanelNameService {
  private readonly currentName$ = new BehaviorSubject<string | undefined>(undefined);
  private readonly automatic$ = new BehaviorSubject<boolean | undefined>(undefined);

  /** Nothing until the panel has a name. */
  readonly name$: Observable<string | undefined> = this.currentName$.asObservable();
  /** Nothing until a panel is open. */
  readonly isAutomaticName$: Observable<boolean | undefined> = this.automatic$.asObservable();

  get isAutomaticName(): boolean {
    return this.automatic$.value ?? true;
  }

  setManualName(name: string): void {
    this.automatic$.next(false);
    this.currentName$.next(name);
  }

  unsetManualName(): void {
    this.automatic$.next(true);
    this.currentName$.next(undefined);
  }
}
