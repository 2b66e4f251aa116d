import { Injectable, type OnDestroy } from '@angular/core';
import { LoginChannel } from './login-channel';
import type { LoginType } from './session-keys';

/** Lets the application's pages in one browser follow each other's logins and logouts. */
@Injectable({ providedIn: 'root' })
export class CrossCommunicationService implements OnDestroy {
  readonly loginChannel = new LoginChannel<LoginType>('LoginChanges');
  readonly logoutChannel = new LoginChannel<void>('LogoutChanges');

  ngOnDestroy(): void {
    this.loginChannel.destruct();
    this.logoutChannel.destruct();
  }
}
