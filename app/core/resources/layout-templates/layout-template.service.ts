/*
 * Reads, creates, renames and deletes layout templates under one address of the core service. What
 * comes back as a record goes through the model mapper before a caller sees it; renaming and
 * deleting only tell that they are done. The class keeps no list, so a caller that shows one has
 * to change or reread it after each of these calls.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { readEach } from '../../../model/mappers/reading';
import type {
  LayoutTemplateAnswer,
  LayoutTemplateRenameRequest,
  LayoutTemplateRequest,
} from '../../../model/mappers/records/template.record';
import type { LayoutTemplate } from '../../../model/templates/layout-template';
import { mapToVoid } from '../../platform/cache/map-to-void';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { ModelMapperService } from '../mappers/model-mapper.service';

const path = 'templates/layouts';

/** Divisions of a page that people keep for later. */
@Injectable({ providedIn: 'root' })
export class LayoutTemplateService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly modelMapper = inject(ModelMapperService);

  getLayoutTemplates(): Observable<LayoutTemplate[]> {
    return this.coreHttpService
      .get<LayoutTemplateAnswer[]>(path)
      .pipe(map((answer) => readEach(answer, 'layout templates', (record) => this.modelMapper.fromLayoutTemplateResponse(record))));
  }

  /**
   * Built from the answer and not from the request, so the caller gets the template as the server
   * holds it.
   */
  createLayoutTemplate(request: LayoutTemplateRequest): Observable<LayoutTemplate> {
    return this.coreHttpService
      .postData<LayoutTemplateAnswer>(path, request)
      .pipe(map((answer) => this.modelMapper.fromLayoutTemplateResponse(answer)));
  }

  /**
   * Gives no template back, so the new name has to be taken from the request.
   */
  renameLayoutTemplate(id: number, request: LayoutTemplateRenameRequest): Observable<void> {
    return this.coreHttpService.patchData(`${path}/${id}`, request).pipe(mapToVoid());
  }

  deleteLayoutTemplate(id: number): Observable<void> {
    return this.coreHttpService.delete(`${path}/${id}`).pipe(mapToVoid());
  }
}
