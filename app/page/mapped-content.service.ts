import { HttpParams } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { type Observable, map, of } from 'rxjs';
import { CoreHttpService } from '../core/platform/http/core-http.service';
import { ModelMapperService } from '../core/resources/mappers/model-mapper.service';
import { MappedContents } from '../model/contents/mapped-contents';
import type { MappedContentsRecord } from '../model/mappers/records/composition-content.record';

/** Loads several stored contents at once. */
@Injectable({ providedIn: 'root' })
export class MappedContentService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly modelService = inject(ModelMapperService);

  getMappedContents(ids: readonly number[]): Observable<MappedContents> {
    if (ids.length === 0) return of(new MappedContents(new Map()));
    return this.coreHttpService
      .get<MappedContentsRecord>('contents/mapped', new HttpParams({ fromObject: { ids } }))
      .pipe(map((record) => this.modelService.fromMappedCompositionContentResponse(record)));
  }
}
