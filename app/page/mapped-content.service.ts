/*
 * Fetches stored contents by their ids, in portions of at most `AT_ONCE` and one request after the
 * other. The answers are mapped and merged into a single result, which is emitted after the last
 * one; if a request fails, the whole call fails.
 */
import { HttpParams } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { type Observable, concatMap, from, map, of, reduce } from 'rxjs';
import { CoreHttpService } from '../core/platform/http/core-http.service';
import { ModelMapperService } from '../core/resources/mappers/model-mapper.service';
import { MappedContents } from '../model/contents/mapped-contents';
import type { MappedContentsRecord } from '../model/mappers/records/composition-content.record';

/** Services refuse an address with some hundred ids. */
const AT_ONCE = 100;

/** Loads several stored contents at once. */
@Injectable({ providedIn: 'root' })
export class MappedContentService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly modelService = inject(ModelMapperService);

  getMappedContents(ids: readonly number[]): Observable<MappedContents> {
    // Needed because `reduce` has no seed here: without any portion it would complete without
    // emitting a result.
    if (ids.length === 0) return of(new MappedContents(new Map()));
    // 250 ids make three portions: 0 to 99, 100 to 199 and 200 to 249; `slice` stops at the end by
    // itself.
    const portions = Array.from({ length: Math.ceil(ids.length / AT_ONCE) }, (_, index) =>
      ids.slice(index * AT_ONCE, (index + 1) * AT_ONCE),
    );
    // `concatMap` starts a request only when the one before has completed. Should an id come back
    // twice, the later content replaces the earlier one in the merged map.
    return from(portions).pipe(
      concatMap((portion) =>
        this.coreHttpService.get<MappedContentsRecord>('contents/mapped', new HttpParams({ fromObject: { ids: portion } })),
      ),
      map((record) => this.modelService.fromMappedCompositionContentResponse(record)),
      reduce((all, { mappedContents }) => new MappedContents(new Map([...all.mappedContents, ...mappedContents]))),
    );
  }
}
