import { Injectable } from '@angular/core';

/** Apart from all else about learning, which the first screen doesn't need. */
@Injectable({ providedIn: 'root' })
export class LearningSessionKey {
  /** Of the session for which requests count that go out now; absent while none is open. */
  value?: string;
}
