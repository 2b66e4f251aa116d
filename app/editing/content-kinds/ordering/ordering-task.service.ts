import { Injectable } from '@angular/core';
import type { ContentRequests } from '../../../model/editor/content-requests';
import { TaskMediaService } from '../shared/task-media.service';
import { orderingKind } from './ordering-kind';

/** What the editor of ordering tasks does with their files. */
@Injectable({ providedIn: 'root' })
export class OrderingTaskService extends TaskMediaService<ContentRequests['OrderingTaskContent']> {
  protected override readonly partsOf = orderingKind.parts!;
}
