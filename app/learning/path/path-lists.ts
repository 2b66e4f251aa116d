import { Injectable, type Signal, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { type Observable, catchError, defaultIfEmpty, of } from 'rxjs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { LearningActionService } from '../../core/resources/learning-paths/learning-action.service';
import { LearningPathCategoryService } from '../../core/resources/learning-paths/learning-path-category.service';

/** What it takes to read a learning path. Participants do well without: a list that can't be had is empty. */
@Injectable()
export class PathLists {
  private readonly toastService = inject(ToastService);

  /** Both are absent while they are being read. */
  readonly categories = this.read(inject(LearningPathCategoryService).getAllCategories(), 'Die Kategorien konnten nicht geladen werden.');
  readonly certificationTemplates = this.read(
    inject(LearningActionService).getCertificateTemplates(),
    'Die Zertifikatsvorlagen konnten nicht geladen werden.',
  );

  private read<Entry>(entries$: Observable<Entry[]>, failure: string): Signal<Entry[] | undefined> {
    return toSignal(
      entries$.pipe(
        defaultIfEmpty([]),
        catchError((error: unknown) => {
          showFailure(this.toastService, failure, error);
          return of([]);
        }),
      ),
    );
  }
}
