import { InjectionToken, type Type } from '@angular/core';
import type { Observable } from 'rxjs';
import type { LearningPath } from '../../../model/learning-paths/learning-path';
import type { AllocationPlace } from './learning-path-bridge';

export interface PathPlacement {
  /** Has participants chosen, and for each a place on his board. Ends without a value when there is none. */
  choosePlaces(path: LearningPath): Observable<AllocationPlace[]>;
}

/** Loads the dialogs for it, for code that must not import them: they show boards. */
export const PATH_PLACEMENT = new InjectionToken<() => Promise<Type<PathPlacement>>>('PATH_PLACEMENT');
