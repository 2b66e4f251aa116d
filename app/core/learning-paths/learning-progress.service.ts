import { Injectable } from '@angular/core';

/** Records how a participant works through learning units. */
@Injectable({ providedIn: 'root' })
export class LearningProgressService {
  /** Key of the open learning session; absent while none is open. */
  sessionKey?: string;
}
