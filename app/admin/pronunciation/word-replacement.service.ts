/*
 * Reads and writes the global word replacements over HTTP. The service keeps them as one object
 * from source to replacement, while callers work with a list of rows; the two methods convert
 * between these forms.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { mapToVoid } from '../../core/platform/cache/map-to-void';
import { CoreHttpService } from '../../core/platform/http/core-http.service';

/** A word that is spoken as another text. */
export interface WordReplacement {
  readonly source: string;
  readonly replacement: string;
}

interface ReplacementsRecord {
  replacements: Record<string, string> | null;
}

const path = 'text-to-speech/word-replacements/global';

@Injectable({ providedIn: 'root' })
export class WordReplacementService {
  private readonly coreHttpService = inject(CoreHttpService);

  getGlobalReplacements(): Observable<WordReplacement[]> {
    // A record of null becomes an empty list. Object.entries puts keys that are whole numbers
    // first, so a source such as "12" may move ahead of words.
    return this.coreHttpService
      .get<ReplacementsRecord>(path)
      .pipe(map(({ replacements }) => Object.entries(replacements ?? {}).map(([source, replacement]) => ({ source, replacement }))));
  }

  /** Replaces the whole list. */
  putGlobalReplacements(rows: readonly WordReplacement[]): Observable<void> {
    // Where two rows share a source, the later one wins.
    const replacements = Object.fromEntries(rows.map(({ source, replacement }) => [source, replacement]));
    return this.coreHttpService.putData(path, { replacements } satisfies ReplacementsRecord).pipe(mapToVoid());
  }
}
