import { Injectable, inject } from '@angular/core';
import { type Observable, map, of, switchMap, tap } from 'rxjs';
import { mapToVoid } from '../../core/platform/cache/map-to-void';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { isRefused } from '../../core/platform/http/until-connected';
import { madeAlready } from '../../core/resources/made-already';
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

  /** Sent without an answer: the service may have made them all the same. */
  private unanswered: PageTemplateCreateRequest[] = [];
  private readonly known = new Set<number>();

  createTemplate(request: PageTemplateCreateRequest): Observable<void> {
    // Only the same one, tried again: another that was stored after all stays.
    const isSame = ({ name, panelId }: PageTemplateCreateRequest) => name === request.name && panelId === request.panelId;
    const sent = this.unanswered.filter(isSame).map((each) => ({ ...each, id: 0 }));
    return madeAlready<Pick<PageTemplate, 'id' | 'isShared' | 'name'>>(sent, this.known, this.getTemplates(), ({ name, isShared }) => ({
      name,
      isShared,
    })).pipe(
      switchMap((id) => (id === undefined ? of(undefined) : this.deleteTemplate(id))), // its page may have been changed since
      switchMap(() => {
        this.unanswered.push(request);
        return this.coreHttpService
          .postData('templates/pages', request)
          .pipe(tap({ error: (error: unknown) => isRefused(error) && this.unanswered.pop() }));
      }),
      tap(() => (this.unanswered = [])),
      mapToVoid(),
    );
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
