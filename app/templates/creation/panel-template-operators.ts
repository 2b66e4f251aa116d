import { Injectable, inject, signal } from '@angular/core';
import { type MonoTypeOperatorFunction, type Observable, catchError, concatMap, map, of, tap, throwError } from 'rxjs';
import { PanelService } from '../../core/boards/panel.service';
import { UploadService } from '../../core/media/files/upload.service';
import { StandaloneContentService } from '../../core/media/sound/standalone-content.service';
import { PageUploadService } from '../../editing/pages/page-upload.service';
import type { PanelSettings } from '../../model/board/panel-settings';
import type { ContentPage } from '../../model/editor/content-page';
import type { AudioContentRecord } from '../../model/mappers/records/media.record';

/** What there is of a new panel. */
export interface MadeSoFar {
  panelId: number;
  audioFileId?: string;
  /** The stored content with that file. */
  backgroundAudio?: number;
}

type Step = MonoTypeOperatorFunction<MadeSoFar>;

const totalSteps = 8;

/** The steps in which a new panel is filled, one after the other. Each counts when the service has answered. */
@Injectable()
export class PanelTemplateOperators {
  private readonly panelService = inject(PanelService);
  private readonly uploadService = inject(UploadService);
  private readonly standaloneContentService = inject(StandaloneContentService);
  private readonly pageUploadService = inject(PageUploadService);

  private readonly state = signal({ step: 0, totalSteps });
  readonly creationState = this.state.asReadonly();
  /** What couldn't be done, in words for people. */
  failure = '';

  /** @param step 0: no panel is being made */
  setStep(step: number): void {
    this.state.set({ step, totalSteps });
  }

  updateCreationState<T>(): MonoTypeOperatorFunction<T> {
    return tap(() => this.setStep(Math.min(this.state().step + 1, totalSteps)));
  }

  /** Remembers what was being done when it fails. */
  explain<T>(failure: string): MonoTypeOperatorFunction<T> {
    return catchError((error: unknown) => {
      this.failure = failure;
      return throwError(() => error);
    });
  }

  createBackgroundAudio(file?: File): Step {
    return this.step('Das Audio konnte nicht hochgeladen werden.', (made) =>
      file ? this.uploadService.postAudio(file).pipe(map((audioFileId) => ({ ...made, audioFileId }))) : of(made),
    );
  }

  /** Without a file there is nothing to do, and nothing to count. */
  createAudioContent(audio?: AudioContentRecord): Step {
    if (!audio) return (made$) => made$;
    return this.step('Das Audio konnte nicht gespeichert werden.', (made) =>
      this.standaloneContentService
        .createAudioContent({ ...audio, file: made.audioFileId ?? '' })
        .pipe(map(({ id }) => ({ ...made, backgroundAudio: id }))),
    );
  }

  updateSettings(settings: PanelSettings): Step {
    return this.step('Die Einstellungen der Taste konnten nicht gespeichert werden.', (made) =>
      this.panelService.updateSettings(made.panelId, { ...settings, backgroundAudio: made.backgroundAudio }).pipe(map(() => made)),
    );
  }

  /** Stores files and pages of the panel, or of its tile. */
  createDescriptors(contentPages: readonly ContentPage[], pageMode: boolean): Step {
    const what = pageMode ? 'der Seiten' : 'des Tastenbilds';
    const upload = this.step(`Die Dateien ${what} konnten nicht hochgeladen werden.`, (made) =>
      this.pageUploadService.uploadNewContentFiles(contentPages).pipe(map(() => made)),
    );
    const store = this.step(
      pageMode ? 'Die Seiten konnten nicht gespeichert werden.' : 'Das Tastenbild konnte nicht gespeichert werden.',
      (made) =>
        this.pageUploadService
          .uploadDescriptors({ panelId: made.panelId, contentPages, pageMode, hasSignificantChange: false })
          .pipe(map(() => made)),
    );
    return (made$) => made$.pipe(upload, store);
  }

  private step(failure: string, work: (made: MadeSoFar) => Observable<MadeSoFar>): Step {
    return (made$) =>
      made$.pipe(
        concatMap((made) => work(made).pipe(this.explain(failure))),
        this.updateCreationState(),
      );
  }
}
