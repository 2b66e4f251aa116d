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

  postStudentGridTemplates(columns = 3, rows = 2): Observable<unknown> {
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

  applyStudentGridTemplate(templateId: number, body: unknown): Observable<unknown> {
    return this.coreHttpService.postData(`${this.path}/applyTemplate/${templateId}`, body);
  }

  deleteStudentGridTemplate(gridId: number): Observable<unknown> {
    return this.coreHttpService.delete(`${this.path}/byGrid/${gridId}`);
  }
}
