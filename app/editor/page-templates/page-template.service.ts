import { Injectable, inject } from '@angular/core';
import { type Observable, map, switchMap, tap } from 'rxjs';
import { NewRecord } from '../../core/dialogs/new-record';
import { mapToVoid } from '../../core/platform/cache/map-to-void';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { ModelMapperService } from '../../core/resources/mappers/model-mapper.service';
import { UserService } from '../../core/session/current-user/user.service';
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
  private readonly userService = inject(UserService);

  /** The latest that failed. Only the same one, tried again, goes on with it: another that was stored after all stays. */
  private failed?: { name: string; panelId: number; record: NewRecord<PageTemplateCreateRequest, PageTemplate> };

  createTemplate(request: PageTemplateCreateRequest): Observable<void> {
    const { name, panelId } = request;
    const { failed } = this;
    const record = failed?.name === name && failed.panelId === panelId ? failed.record : this.newRecord();
    return record
      .save(request)
      .pipe(tap({ next: () => (this.failed = undefined), error: () => (this.failed = { name, panelId, record }) }), mapToVoid());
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

  private newRecord(): NewRecord<PageTemplateCreateRequest, PageTemplate> {
    const create = (request: PageTemplateCreateRequest) => this.coreHttpService.postData('templates/pages', request);
    return new NewRecord(
      () => this.getTemplates().pipe(map((all) => all.filter(({ creatorData }) => creatorData.creatorId === this.userService.person()))),
      create,
      ({ id }, request) => this.deleteTemplate(id).pipe(switchMap(() => create(request))), // its page may have been changed since
      (made, { name, isShared }) => made.name === name && made.isShared === isShared,
    );
  }
}
