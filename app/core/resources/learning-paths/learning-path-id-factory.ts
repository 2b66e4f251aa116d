/*
 * Hands out temporary ids and builds new events and actions that carry them. The counters belong
 * to the one root instance, so they run on from one path to the next until resetIds is called.
 */
import { Injectable } from '@angular/core';
import { type LearningConditionType, LearningConditionTypes } from '../../../model/learning-paths/learning-condition-types';
import {
  type LearningAction,
  type LearningActionType,
  type LearningUnitEvent,
  type LearningUnitEventType,
  createCondition,
} from '../../../model/learning-paths/learning-path';

/** Makes what isn't stored yet. Its temporary ids are -1, -2 and so on, each kind by itself. */
@Injectable({ providedIn: 'root' })
export class LearningPathIdFactory {
  private lastEventId = 0;
  private lastUnitId = 0;
  private lastActionId = 0;

  createEventId(): number {
    // Lowered before it is returned, so 0 is never given out.
    return --this.lastEventId;
  }

  createNewUnitId(): number {
    return --this.lastUnitId;
  }

  createActionId(): number {
    return --this.lastActionId;
  }

  resetIds(): void {
    // Afterwards the same ids come again, so items with earlier temporary ids mustn't be mixed
    // with new ones.
    this.lastEventId = this.lastUnitId = this.lastActionId = 0;
  }

  createEvent(
    type: LearningUnitEventType,
    conditionType: LearningConditionType = LearningConditionTypes.default,
    targetId?: number,
  ): LearningUnitEvent {
    return { id: this.createEventId(), type, targetId, conditions: [createCondition(conditionType)] };
  }

  createAction(actionType: LearningActionType): LearningAction {
    return { id: this.createActionId(), actionType, position: { x: 500, y: 500 } };
  }
}
