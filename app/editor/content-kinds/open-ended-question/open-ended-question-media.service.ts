import { Injectable } from '@angular/core';
import type { EditedOpenEndedQuestions, WithThumbnail } from '../../../model/editor/content-requests';
import type { TaskMediaRecord } from '../../../model/mappers/records/task.record';
import { TaskMediaService } from '../shared/task-media.service';
import { openEndedQuestionKind } from './open-ended-question-kind';

/** The task itself has no pictures and sounds, only its questions. */
export type OpenEndedTask = EditedOpenEndedQuestions & TaskMediaRecord & WithThumbnail;

/** What the editor of open-ended questions does with their files. */
@Injectable({ providedIn: 'root' })
export class OpenEndedQuestionMediaService extends TaskMediaService<OpenEndedTask> {
  protected override readonly partsOf = openEndedQuestionKind.parts!;

  override thumbnailOwner({ questions }: OpenEndedTask): WithThumbnail {
    return (questions[0].answer ??= {});
  }
}
