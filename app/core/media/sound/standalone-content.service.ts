import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import type { AudioContent } from '../../../model/contents/audio-content';
import { fromAudioContentDto } from '../../../model/mappers/audio-content.mapper';
import type { AudioContentRecord } from '../../../model/mappers/records/media.record';
import { CoreHttpService } from '../../platform/http/core-http.service';

export interface StandaloneAudio {
  id: number;
  content: AudioContent;
}

/** The service takes the file as `file` or, where that is empty, as `id`. */
export type AudioContentRequest = AudioContentRecord & { id?: string };

/** Sounds that are stored by themselves and not in a page, such as a panel's background audio. */
@Injectable({ providedIn: 'root' })
export class StandaloneContentService {
  private readonly coreHttpService = inject(CoreHttpService);

  getAudioContent(id: number): Observable<StandaloneAudio> {
    return this.coreHttpService.get<StandaloneAudioRecord>(`contents/audios/${id}`).pipe(map(read));
  }

  createAudioContent(request: AudioContentRequest): Observable<StandaloneAudio> {
    return this.coreHttpService.postData<StandaloneAudioRecord>('contents/audios', request).pipe(map(read));
  }

  deleteAudioContent(id: number): Observable<unknown> {
    return this.coreHttpService.delete(`contents/audios/${id}`);
  }

  /** Deletes the file and all contents that were made of it, whoever still uses them. */
  deleteAudioFile(fileId: string): Observable<unknown> {
    return this.coreHttpService.delete(`contents/audios/${fileId}/full-delete`);
  }
}

interface StandaloneAudioRecord {
  id: number;
  content: AudioContentRecord;
}

function read({ id, content }: StandaloneAudioRecord): StandaloneAudio {
  const audio = fromAudioContentDto(content);
  if (!audio) throw new Error(`There is no audio in content ${id}`);
  return { id, content: audio };
}
