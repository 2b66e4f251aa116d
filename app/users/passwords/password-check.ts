import { type Signal, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { catchError } from 'rxjs';
import { UserManagementService } from '../../core/resources/people/user-management.service';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import type { UserDetails } from '../../model/users/user-details';

export interface PasswordCheck {
  /** The rules have arrived. Without them nothing is found wrong here, and the service judges alone. */
  readonly isReady: Signal<boolean>;
  readonly errors: Signal<readonly string[]>;
  readonly warnings: Signal<readonly string[]>;
}

/** For a dialog in which a password is typed: judges it with each change of the password or the person. */
export function checkPassword(person: Signal<UserDetails>, password: Signal<string>): PasswordCheck {
  const service = inject(UserManagementService);
  const policy = toSignal(service.getPasswortPolicy().pipe(catchError(loggedWithRequest)));
  const errors = computed(() => {
    const rules = policy();
    return rules && password() ? service.validatePassword(person(), password(), rules) : [];
  });
  return { isReady: computed(() => !!policy()), errors, warnings: computed(() => service.getPasswordWarnings(password())) };
}
