/*
 * Ties the shared handling of pictures and sounds to the parts that the multiple-choice kind
 * lists, so a file is kept under the index its part has in that list.
 */
import { Injectable } from '@angular/core';
import type { ContentRequests } from '../../../model/editor/content-requests';
import { answerGridStyle } from '../../../tasks/multiple-choice/answer-grid';
import { TaskMediaService } from '../shared/task-media.service';
import { multipleChoiceKind } from './multiple-choice-kind';

/** What the editor of multiple-choice tasks does with their files. */
@Injectable({ providedIn: 'root' })
export class MultipleChoiceService extends TaskMediaService<ContentRequests['MultipleChoiceContent']> {
  readonly getAnswerGridStyle = answerGridStyle;
  protected override readonly partsOf = multipleChoiceKind.parts!;
}
