import { inject } from '@angular/core';
import { type Observable, concatMap, from, map, toArray } from 'rxjs';
import { CoreHttpService } from '../../../core/platform/http/core-http.service';
import { ModelMapperService } from '../../../core/resources/mappers/model-mapper.service';
import type { CompositionContent } from '../../../model/contents/composition-content';
import type { CompositionContentRecord } from '../../../model/mappers/records/composition-content.record';

interface Guess {
  contentReferenceId: number;
}

/** Turns the stored guesses of one kind of task into what results and protocols show. */
export abstract class TaskResultService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly modelService = inject(ModelMapperService);

  /** One for each guess. */
  getContentsForGuesses(guesses: readonly Guess[]): Observable<CompositionContent[]> {
    return from(guesses).pipe(
      concatMap(({ contentReferenceId }) => this.coreHttpService.get<CompositionContentRecord>(`contents/${contentReferenceId}`)),
      map((record) => this.modelService.fromCompositionContentResponse(record)),
      toArray(),
    );
  }
}

/** Each guess with the task that it answers. Fails when a content no longer holds one. */
export function withTasks<G extends Guess, Task, Data>(
  guesses: readonly G[],
  contents: readonly CompositionContent[],
  taskIn: (content: CompositionContent) => Task | undefined,
  toData: (guess: G, task: Task, contentId: number) => Data,
  missing = 'Composition does not include the task',
): Data[] {
  return guesses.map((guess, index) => {
    const content = contents[index];
    const task = content && taskIn(content);
    if (!task) throw new Error(missing);
    return toData(guess, task, content.id);
  });
}
