import { inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { EMPTY, type Observable, catchError, map } from 'rxjs';
import { SystemVariablesService } from '../core/resources/system-variables/system-variables.service';
import type { UserDetails } from '../model/users/user-details';

/** The person whom a dialog edits. */
export class PersonForm {
  private readonly edited = signal<ReadonlySet<string>>(new Set());
  private readonly person;
  readonly user;

  constructor(user: UserDetails) {
    this.person = signal(user);
    this.user = this.person.asReadonly();
  }

  /** By hand. */
  change(changes: Partial<UserDetails>): void {
    this.edited.update((edited) => new Set([...edited, ...Object.keys(changes)]));
    this.person.update((person) => ({ ...person, ...changes }));
  }

  /** Suggestions that arrive late never replace what somebody has entered meanwhile. */
  suggest(changes: Partial<UserDetails>): void {
    const open = Object.entries(changes).filter(([field]) => !this.edited().has(field));
    this.person.update((person) => ({ ...person, ...Object.fromEntries(open) }));
  }

  /** The world has changed, whatever was entered. */
  fit(changes: Partial<UserDetails>): void {
    this.person.update((person) => ({ ...person, ...changes }));
  }

  hasChanges(): boolean {
    return this.edited().size > 0;
  }
}

/** For the constructor of a dialog about somebody new: how long he may rest until he is logged out, or led back home. */
export function suggestSystemTimes(form: PersonForm): void {
  const systemVariables = inject(SystemVariablesService);
  const suggest = (value$: Observable<Partial<UserDetails>>) =>
    value$
      .pipe(
        catchError(() => EMPTY),
        takeUntilDestroyed(),
      )
      .subscribe((value) => form.suggest(value));
  suggest(systemVariables.getAutoLogout().pipe(map((timeOut) => ({ timeOut }))));
  suggest(systemVariables.getRootGridRedirectTimeOut().pipe(map((rootGridRedirectTimeOut) => ({ rootGridRedirectTimeOut }))));
}

/** Something before the at sign, and a point somewhere behind it. */
export function isEmailAddress(text: string): boolean {
  return /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text);
}
