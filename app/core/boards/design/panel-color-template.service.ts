/*
 * Reads, adds, replaces and removes colour templates over HTTP, all below one path. Records from
 * the server go through the model mapper, and a ColorConfig is turned into a request body before
 * it is sent. The service holds no list itself, so whoever shows one has to bring it up to date
 * after a change.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import type { ColorConfig } from '../../../model/board/color-config';
import { toColorConfigRequest } from '../../../model/mappers/color-config.mapper';
import type { ColorConfigRecord } from '../../../model/mappers/records/color-config.record';
import { mapToVoid } from '../../platform/cache/map-to-void';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { ModelMapperService } from '../../resources/mappers/model-mapper.service';

/** Templates of panel colours, shared by all boards. */
@Injectable({ providedIn: 'root' })
export class PanelColorTemplateService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly modelMapper = inject(ModelMapperService);
  private readonly path = 'templates/panels';

  getPanelTemplates(): Observable<ColorConfig[]> {
    return this.coreHttpService
      .getAllData<ColorConfigRecord[]>(this.path)
      .pipe(map((records) => records.map((record) => this.modelMapper.fromPanelTemplateResponse(record))));
  }

  /** Gives the stored template, which has an id. */
  postPanelTemplate(config: ColorConfig): Observable<ColorConfig> {
    return this.coreHttpService
      .postData<ColorConfigRecord>(this.path, toColorConfigRequest(config))
      .pipe(map((record) => this.modelMapper.fromPanelTemplateResponse(record)));
  }

  /**
   * The config must carry the id of a stored template, because a missing one would be written into
   * the path as text. The answer is dropped, so callers go on with the config they sent.
   */
  putPanelTemplate(config: ColorConfig): Observable<void> {
    return this.coreHttpService.putData(`${this.path}/${config.templateId}`, toColorConfigRequest(config)).pipe(mapToVoid());
  }

  deletePanelTemplate(id: number): Observable<void> {
    return this.coreHttpService.delete(`${this.path}/${id}`).pipe(mapToVoid());
  }

  /** How many boards have a design with this template. */
  getPanelTemplateUserCount(id: number): Observable<number> {
    return this.coreHttpService.getBasic(`${this.path}/${id}/user-count`);
  }
}
