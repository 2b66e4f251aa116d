import { Injectable, type OnDestroy } from '@angular/core';
import { LoginChannel } from './login-channel';
import type { LoginType } from './session-keys';

/** Lets the application's pages in one browser follow each other's logins and logouts. */
@Injectable({ providedIn: 'root' })
export class CrossCommunicationService implements OnDestroy {
  readonly loginChannel = new LoginChannel<LoginType>('LoginChanges');
  /** When somebody logged out; milliseconds since the epoch. */
  readonly logoutChannel = new LoginChannel<number>('LogoutChanges');

  ngOnDestroy(): void {
    this.loginChannel.destruct();
    this.logoutChannel.destruct();
  }
}
