/*
 * Gives the shared media service the parts of a labeling task by reusing the function of its kind.
 */
import { Injectable } from '@angular/core';
import type { ContentRequests } from '../../../model/editor/content-requests';
import type { TaskMediaRecord } from '../../../model/mappers/records/task.record';
import { TaskMediaService } from '../shared/task-media.service';
import { labelingKind } from './labeling-kind';

/**
 * Adds the video field of other task parts to the request's type, so that the service can handle
 * the task itself as a part with a video.
 */
export type LabelingTask = ContentRequests['LabelingTaskContent'] & Pick<TaskMediaRecord, 'videoContent'>;

/** What the editor of pictures with labels does with their files. */
@Injectable({ providedIn: 'root' })
export class LabelingTaskService extends TaskMediaService<LabelingTask> {
  protected override readonly partsOf = labelingKind.parts!;
}
