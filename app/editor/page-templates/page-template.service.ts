import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { mapToVoid } from '../../core/platform/cache/map-to-void';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { ModelMapperService } from '../../core/resources/mappers/model-mapper.service';
import type { PageTemplateAnswer } from '../../model/mappers/records/template.record';
import type { PageTemplate } from '../../model/templates/page-template';

export interface PageTemplateCreateRequest {
  /** The page's place in the panel, counted from 0. */
  index: number;
  panelId: number;
  /** With other editors. */
  isShared: boolean;
  name: string;
}

/** Pages that editors keep to insert them again. The service copies stored pages: save before. */
@Injectable({ providedIn: 'root' })
export class PageTemplateService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly modelMapper = inject(ModelMapperService);

  createTemplate(request: PageTemplateCreateRequest): Observable<void> {
    return this.coreHttpService.postData('templates/pages', request).pipe(mapToVoid());
  }

  getTemplates(): Observable<PageTemplate[]> {
    return this.coreHttpService
      .get<PageTemplateAnswer[]>('templates/pages')
      .pipe(map((answers) => answers.map((answer) => this.modelMapper.fromPageTemplateResponse(answer))));
  }

  updateTemplate(id: number, changes: { name: string } | { isShared: boolean }): Observable<void> {
    return this.coreHttpService.patchData(`templates/pages/${id}`, changes).pipe(mapToVoid());
  }

  deleteTemplate(id: number): Observable<void> {
    return this.coreHttpService.delete(`templates/pages/${id}`).pipe(mapToVoid());
  }

  /** @param positionIndex the new page's place, counted from 0 */
  addPageTemplateToPanel(panelId: number, templateId: number, positionIndex: number): Observable<void> {
    const path = `panels/${panelId}/pagecontents/template/${templateId}?positionIndex=${positionIndex}`;
    return this.coreHttpService.patchData(path, null).pipe(mapToVoid());
  }
}
