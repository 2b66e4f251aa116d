import { HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, forkJoin, map, of, switchMap, tap, throwError } from 'rxjs';
import { GridEditorService } from '../core/boards/design/grid-editor.service';
import { GridSaveService } from '../core/boards/grid-save.service';
import { GridService } from '../core/boards/grid.service';
import { isEmpty } from '../core/boards/panel-changes';
import { ParentGridCache } from '../core/boards/parent-grid-cache';
import { StudentGridTemplateService } from '../core/boards/student-grid-template.service';
import { showFailure } from '../core/dialogs/toast/request-failure';
import { ToastService } from '../core/dialogs/toast/toast.service';
import { isMissing } from '../core/platform/http/is-missing';
import { NavigationService } from '../core/navigation/navigation.service';
import { SessionKeys } from '../core/session/identity/session-keys';

/**
 * A board that was made just before the editor opened goes again when that is left without saving. The address alone doesn't
 * say so: people come back to it when the board has long been filled.
 */
@Injectable({ providedIn: 'root' })
export class NewBoard {
  private readonly gridEditorService = inject(GridEditorService);
  private readonly gridSaveService = inject(GridSaveService);
  private readonly gridService = inject(GridService);
  private readonly studentGridTemplateService = inject(StudentGridTemplateService);
  private readonly navigationService = inject(NavigationService);
  private readonly parentGridCache = inject(ParentGridCache);
  private readonly toastService = inject(ToastService);

  wasJustMade(gridId: number): boolean {
    return sessionStorage.getItem(SessionKeys.NewGridId) === String(gridId);
  }

  /** It is here to stay. */
  keep(): void {
    sessionStorage.removeItem(SessionKeys.NewGridId);
  }

  /** Takes the board away and leads to where it was made. */
  giveUp(gridId: number): Observable<unknown> {
    return this.delete(gridId).pipe(
      switchMap((isTemplate) =>
        isTemplate ? this.navigationService.navigateToUserManagement(this.gridService.rootGridId) : this.goBack(gridId),
      ),
    );
  }

  /** A colleague may have begun to build on it: then it stays. Services may give it an empty panel to begin with. */
  private isFilled(gridId: number): Observable<boolean> {
    return this.gridService.getById(gridId, true).pipe(
      map(({ panels }) => !panels.every(isEmpty)),
      catchError((error: unknown) => (isMissing(error) ? of(false) : throwError(() => error))),
    );
  }

  /** Says whether it was a template. */
  private delete(gridId: number): Observable<boolean> {
    this.parentGridCache.invalidate();
    return forkJoin([this.isTemplate(gridId), this.isFilled(gridId)]).pipe(
      switchMap(([isTemplate, isFilled]) => {
        if (isFilled) return of(isTemplate);
        const deletion: Observable<unknown> = isTemplate
          ? this.studentGridTemplateService.deleteStudentGridTemplate(gridId)
          : this.deleteSubBoard(gridId);
        return deletion.pipe(map(() => isTemplate));
      }),
      tap(() => {
        this.keep();
        this.gridEditorService.markAsClean();
      }),
    );
  }

  /** Whoever may make boards needn't be allowed to take them away. He gets back all the same. */
  private deleteSubBoard(gridId: number): Observable<unknown> {
    return this.gridSaveService.deleteAsSubgrid(gridId).pipe(
      catchError((error: unknown) => {
        if (!(error instanceof HttpErrorResponse && error.status === 403)) throw error;
        showFailure(
          this.toastService,
          { summary: 'Untermenü konnte nicht gelöscht werden', detail: 'Das Untermenü bleibt bestehen' },
          error,
        );
        return of(false);
      }),
    );
  }

  /** The editor may not have been told yet. */
  private isTemplate(gridId: number): Observable<boolean> {
    if (this.gridEditorService.grid$.value?.id === gridId) return of(this.gridEditorService.isStudentTemplate());
    return this.studentGridTemplateService
      .getAllStudentGridTemplates()
      .pipe(map((templates) => templates.some((template) => template.gridId === gridId)));
  }

  private async goBack(gridId: number): Promise<boolean> {
    return (await this.navigationService.navigateBackFromGrid({ id: gridId })) || this.navigationService.navigateToHome();
  }
}
