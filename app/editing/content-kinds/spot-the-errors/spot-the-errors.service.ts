import { Injectable } from '@angular/core';
import type { ContentRequests } from '../../../model/editor/content-requests';
import { TaskMediaService } from '../shared/task-media.service';
import { spotTheErrorsKind } from './spot-the-errors-kind';

/** What the editor of pictures with errors does with their files. */
@Injectable({ providedIn: 'root' })
export class SpotTheErrorsService extends TaskMediaService<ContentRequests['SpotTheErrorsTaskContent']> {
  protected override readonly partsOf = spotTheErrorsKind.parts!;
}
