/*
 * Supplies the edits that a path's actions need, and the list of certificate templates. The edits
 * give back new objects and leave the given path or action untouched. Temporary ids for copies
 * come from LearningPathIdFactory, while the templates are asked for through LearningPathBridge
 * and go through a ValueCache.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, defer } from 'rxjs';
import {
  type GraphPosition,
  type LearningAction,
  type LearningPath,
  type Named,
  actionGraphId,
  findActionByGraphId,
} from '../../../model/learning-paths/learning-path';
import { ValueCache } from '../../platform/cache/value-cache';
import { LearningPathBridge } from './learning-path-bridge';
import { LearningPathIdFactory } from './learning-path-id-factory';

/** Changes what a learning path sets off: certificates, mails and requests. */
@Injectable({ providedIn: 'root' })
export class LearningActionService {
  private readonly contextBridge = inject(LearningPathBridge);
  private readonly creationService = inject(LearningPathIdFactory);
  private readonly certificateTemplates = new ValueCache<Named[]>(60);

  getCertificateTemplates(): Observable<Named[]> {
    // A bridge request is sent even when nobody subscribes, so defer holds it back until the
    // stream is really subscribed to.
    return this.certificateTemplates.get(defer(() => this.contextBridge.availableCertificationTemplates.request()));
  }

  /** Notes the copy's id under the original's. */
  copyAction(action: LearningAction, copies: Map<number, number>): LearningAction {
    const id = this.creationService.createActionId();
    copies.set(action.id, id);
    return { ...action, id };
  }

  /** @param id the graph id of any node */
  moveAction({ id, x, y }: GraphPosition & { readonly id: string }, path: LearningPath): LearningPath {
    if (!findActionByGraphId(path, id)) return path;
    // Compares graph ids, not plain ids, because a unit and an action may share a number.
    return { ...path, actions: path.actions.map((action) => (actionGraphId(action) === id ? { ...action, position: { x, y } } : action)) };
  }
}
