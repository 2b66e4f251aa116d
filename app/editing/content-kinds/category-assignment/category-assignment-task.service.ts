/*
 * Gives the shared media service the parts of a category assignment, which are the task itself,
 * its items and its categories, by reusing the function of its kind.
 */
import { Injectable } from '@angular/core';
import type { ContentRequests } from '../../../model/editor/content-requests';
import { TaskMediaService } from '../shared/task-media.service';
import { categoryAssignmentKind } from './category-assignment-kind';

/** What the editor of category assignments does with their files. */
@Injectable({ providedIn: 'root' })
export class CategoryAssignmentTaskService extends TaskMediaService<ContentRequests['CategoryAssignmentTaskContent']> {
  /**
   * `parts` is optional in the kind's type, hence the `!`; removing it from the kind would go
   * unnoticed by the compiler.
   */
  protected override readonly partsOf = categoryAssignmentKind.parts!;
}
