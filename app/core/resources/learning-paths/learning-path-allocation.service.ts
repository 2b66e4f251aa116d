/*
 * Reads, creates, moves and deletes allocations over HTTP, below one base address. Where the
 * server answers with an allocation, fromAllocationResponse turns the answer into the model, so
 * callers don't see the record. The service holds no state, so nothing here tells other callers
 * about a change.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import type { LearningPathAllocation } from '../../../model/learning-paths/learning-path-allocation';
import { fromAllocationResponse } from '../../../model/mappers/learning-path-allocation.mapper';
import type {
  LearningPathAllocationAnswer,
  LearningPathAllocationCreateRequest,
  LearningPathAllocationMoveRequest,
} from '../../../model/mappers/records/learning-path-allocation.record';
import { mapToVoid } from '../../platform/cache/map-to-void';
import { CoreHttpService } from '../../platform/http/core-http.service';

const baseUrl = 'learningpath/learning-path-allocation';

/** The learning paths that lie on participants' boards. */
@Injectable({ providedIn: 'root' })
export class LearningPathAllocationService {
  private readonly coreHttpService = inject(CoreHttpService);

  getById(id: number): Observable<LearningPathAllocation> {
    return this.coreHttpService.get<LearningPathAllocationAnswer>(`${baseUrl}/${id}`).pipe(map(fromAllocationResponse));
  }

  createLearningPathAllocation(request: LearningPathAllocationCreateRequest): Observable<LearningPathAllocation> {
    // Posts to the collection itself; the other calls put the allocation's id into the address.
    return this.coreHttpService.postData<LearningPathAllocationAnswer>(baseUrl, request).pipe(map(fromAllocationResponse));
  }

  moveLearningPathAllocation(id: number, request: LearningPathAllocationMoveRequest): Observable<void> {
    // The answer is dropped, so a caller that needs the stored state afterwards reads it with
    // getById.
    return this.coreHttpService.putData(`${baseUrl}/${id}`, request).pipe(mapToVoid());
  }

  deleteLearningPathAllocation(id: number): Observable<void> {
    return this.coreHttpService.delete(`${baseUrl}/${id}`).pipe(mapToVoid());
  }
}
