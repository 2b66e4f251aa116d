import { Injectable } from '@angular/core';

/** Whether the identity client knows its server and can log people in. */
@Injectable({ providedIn: 'root' })
export class IdentityState {
  isReady = false;
}
