import { Injectable, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { catchError, map } from 'rxjs';
import { LearningPathService } from '../../core/resources/learning-paths/learning-path.service';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import { BrokenLinks } from '../../grid/panel/broken-links';
import type { LearningUnit } from '../../model/learning-paths/learning-path';

/** Finds the units whose panel or learning path is gone: there participants don't get any further. */
@Injectable()
export class MissingContents {
  private readonly brokenLinks = inject(BrokenLinks);

  private readonly pathIds = toSignal(
    inject(LearningPathService)
      .getLearningPaths()
      .pipe(
        map((paths) => new Set(paths.map(({ id }) => id))),
        catchError(loggedWithRequest), // not to know is no reason for a warning
      ),
  );

  check(units: readonly LearningUnit[]): void {
    for (const { referenceType, referenceId } of units) if (referenceType !== 'learningpath') this.brokenLinks.check(Number(referenceId));
  }

  of(units: readonly LearningUnit[]): LearningUnit[] {
    const pathIds = this.pathIds();
    return units.filter(({ referenceType, referenceId }) => {
      const id = Number(referenceId);
      return referenceType === 'learningpath' ? pathIds && !pathIds.has(id) : this.brokenLinks.has(id);
    });
  }
}
