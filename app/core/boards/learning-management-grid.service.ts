/*
 * Passes on the id of the root learning board just as the HTTP service delivers it; no copy is
 * kept and no error is handled here.
 */
import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { CoreHttpService } from '../platform/http/core-http.service';

/** The boards on which staff keep the learning contents. */
@Injectable({ providedIn: 'root' })
export class LearningManagementGridService {
  private readonly coreHttpService = inject(CoreHttpService);

  getRootLearningManagementGridId(): Observable<number> {
    return this.coreHttpService.getBasic<number>('grids/learning-management');
  }
}
