import { Injectable } from '@angular/core';

/** Temporary ids of what isn't stored yet: -1, -2 and so on, each kind by itself. */
@Injectable({ providedIn: 'root' })
export class LearningPathIdFactory {
  private lastEventId = 0;
  private lastUnitId = 0;
  private lastActionId = 0;

  createEventId(): number {
    return --this.lastEventId;
  }

  createNewUnitId(): number {
    return --this.lastUnitId;
  }

  createActionId(): number {
    return --this.lastActionId;
  }
}
