import { type WritableSignal, signal } from '@angular/core';
import type { PendingSurveyFile } from '../../core/resources/surveys/pending-survey-file';
import { isLocalAddress } from '../../model/mappers/file-reference';
import type { Survey } from '../../model/surveys/survey';

/** A survey while it is being edited. Each change is a new value. */
export class SurveyEditorData {
  readonly survey: WritableSignal<Survey>;
  /** Stored with the survey. */
  readonly files = signal<readonly PendingSurveyFile[]>([]);
  private kept: Survey;

  constructor(survey: Survey) {
    this.survey = signal(survey);
    this.kept = survey;
  }

  hasChanges(): boolean {
    return this.survey() !== this.kept;
  }

  /** It has been saved, or somebody wants to drop what he has changed. */
  settleChanges(): void {
    this.kept = this.survey();
  }

  /** Frees the new pictures and sounds, which are shown from memory. */
  release(): void {
    const contents = this.survey().questions.flatMap(({ content, answerOptions }) => [
      content,
      ...answerOptions.map((each) => each.content),
    ]);
    for (const { pictureContent, audioContent } of contents) {
      for (const address of [pictureContent?.filePath, audioContent?.file])
        if (address && isLocalAddress(address)) URL.revokeObjectURL(address);
    }
  }
}
