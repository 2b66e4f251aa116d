import { HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, defer, from, of, switchMap } from 'rxjs';
import { GridEditorService } from '../core/boards/design/grid-editor.service';
import { GridSaveService } from '../core/boards/grid-save.service';
import { GridService } from '../core/boards/grid.service';
import { ParentGridCache } from '../core/boards/parent-grid-cache';
import { StudentGridTemplateService } from '../core/boards/student-grid-template.service';
import { showFailure } from '../core/dialogs/toast/request-failure';
import { ToastService } from '../core/dialogs/toast/toast.service';
import { NavigationService } from '../core/navigation/navigation.service';
import { SessionKeys } from '../core/session/identity/session-keys';

/**
 * A board that was made just before the editor opened goes again when its editor is cancelled. The address alone doesn't say
 * so: people come back to it when the board has long been filled.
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
    return defer(() => {
      this.parentGridCache.invalidate();
      return this.gridEditorService.isStudentTemplate() ? this.deleteTemplate(gridId) : this.deleteSubBoard(gridId);
    });
  }

  private deleteTemplate(gridId: number): Observable<unknown> {
    return this.studentGridTemplateService.deleteStudentGridTemplate(gridId).pipe(
      switchMap(() => {
        this.forget();
        return this.navigationService.navigateToUserManagement(this.gridService.rootGridId);
      }),
    );
  }

  private deleteSubBoard(gridId: number): Observable<unknown> {
    return this.gridSaveService.deleteAsSubgrid(gridId).pipe(
      // Whoever may make boards needn't be allowed to take them away. He gets back all the same.
      catchError((error: unknown) => {
        if (!(error instanceof HttpErrorResponse && error.status === 403)) throw error;
        showFailure(
          this.toastService,
          { summary: 'Untermenü konnte nicht gelöscht werden', detail: 'Das Untermenü bleibt bestehen' },
          error,
        );
        return of(false);
      }),
      switchMap(() => {
        this.forget();
        return from(this.goBack(gridId));
      }),
    );
  }

  private async goBack(gridId: number): Promise<boolean> {
    return (await this.navigationService.navigateBackFromGrid({ id: gridId })) || this.navigationService.navigateToHome();
  }

  private forget(): void {
    this.keep();
    this.gridEditorService.markAsClean();
  }
}
