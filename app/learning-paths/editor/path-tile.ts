import { Injectable, inject } from '@angular/core';
import { type Observable, firstValueFrom, of, switchMap } from 'rxjs';
import { UploadService } from '../../core/media/files/upload.service';
import { SpeechRenewal } from '../../core/media/sound/speech-renewal';
import { orGone } from '../../core/platform/http/or-gone';
import { LearningPathService } from '../../core/resources/learning-paths/learning-path.service';
import type { QuestionContent } from '../../model/contents/question-content';
import type { LearningPath } from '../../model/learning-paths/learning-path';
import { toQuestionContentRequest } from '../../model/mappers/question-content.mapper';

/** Participants know a learning path by its tile: where that shows or says the path's name, it follows when the name changes. */
@Injectable({ providedIn: 'root' })
export class PathTile {
  private readonly learningPathService = inject(LearningPathService);
  private readonly uploadService = inject(UploadService);
  private readonly speechRenewal = inject(SpeechRenewal);

  /** @param former the path under its former name, or the one that it was copied from */
  store({ id, name }: Pick<LearningPath, 'id' | 'name'>, former: LearningPath): Observable<void> {
    if (!former.displayPanelContentId) return of(undefined); // it shows the name by itself
    return this.learningPathService.getLearningPathPanelContent(former).pipe(
      switchMap((content) => this.renamed(content, former.name, name)),
      switchMap((content) => this.learningPathService.putLearningPathPanel(id, toQuestionContentRequest(content))),
      orGone(), // which shows the name, too
    );
  }

  private async renamed(content: QuestionContent, before: string, now: string): Promise<QuestionContent> {
    const { textContent, audioContent } = content;
    const renamed = { ...content, textContent: textContent?.text === before ? { ...textContent, text: now } : textContent };
    const take = async (speech: File, transcriptionData: NonNullable<typeof audioContent>['transcriptionData']) => {
      const file = await firstValueFrom(this.uploadService.postAudio(speech));
      renamed.audioContent = audioContent && { ...audioContent, file, transcriptionData };
    };
    await this.speechRenewal.renew([{ sound: audioContent, texts: [[before, now]], take }], true);
    return renamed;
  }
}
