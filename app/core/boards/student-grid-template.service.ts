import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { CoreHttpService } from '../platform/http/core-http.service';

/** A board from which participants' home boards are made. */
export interface StudentGridTemplate {
  id?: number;
  gridId: number;
  name: string;
}

@Injectable({ providedIn: 'root' })
export class StudentGridTemplateService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly path = 'student-grid-template';

  getAllStudentGridTemplates(): Observable<StudentGridTemplate[]> {
    return this.coreHttpService.get<StudentGridTemplate[]>(this.path);
  }

  /** Makes a template and its board, which the answer holds. */
  postStudentGridTemplates(columns = 3, rows = 2): Observable<{ data: { id: number } }> {
    return this.coreHttpService.postData(this.path, {
      columns,
      rows,
      isRoot: false,
      gridAccessibilitySettings: { readingDirection: 'RowByRow', readColumnInformation: false, readRowInformation: false },
    });
  }

  getStudentGridTemplateByGridId(gridId: number): Observable<StudentGridTemplate> {
    return this.coreHttpService.get<StudentGridTemplate>(`${this.path}/byGrid/${gridId}`);
  }

  putStudentGridTemplateByGridId({ gridId, name }: StudentGridTemplate): Observable<unknown> {
    return this.coreHttpService.putData(`${this.path}/byGrid`, { gridId, name });
  }

  /** Fills a participant's home board, 0 for none yet; gives that board's id. What stands on it already stays. */
  applyStudentGridTemplate(templateId: number, gridId: number): Observable<number> {
    return this.coreHttpService.postData(`${this.path}/applyTemplate/${templateId}`, gridId);
  }

  deleteStudentGridTemplate(gridId: number): Observable<unknown> {
    return this.coreHttpService.delete(`${this.path}/byGrid/${gridId}`);
  }
}
