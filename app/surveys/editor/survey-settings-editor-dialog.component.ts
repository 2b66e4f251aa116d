/*
 * Edits the settings of a survey on a copy and returns it when confirmed. Each control calls
 * change, which puts a new object into the survey signal; the template and the sentence about
 * waiting follow from there. The survey handed in is never altered, so it also serves as the mark
 * against which unsaved changes are noticed.
 */
import { ChangeDetectionStrategy, Component, computed, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Select } from 'primeng/select';
import { injectDialog } from '../../core/dialogs/dialogs';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { SurveyDisplayStyleOptions } from '../../model/contents/survey-display-style';
import type { Survey } from '../../model/surveys/survey';
import { CheckRowComponent } from '../../staff-kit/check-row.component';
import { FormFieldComponent } from '../../staff-kit/form/form-field.component';
import { ButtonedNumberInputComponent } from '../../staff-kit/number-input/buttoned-number-input.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';

/**
 * The same shape goes into the dialog and comes back as its result.
 */
interface SurveySettings {
  survey: Survey;
}

/** What holds for all questions of a survey, unless they say otherwise. */
@Component({
  selector: 'frontend-survey-settings-editor-dialog',
  imports: [ButtonedNumberInputComponent, CheckRowComponent, DialogFrameComponent, FormFieldComponent, FormsModule, Select],
  template: `
    <frontend-dialog-frame confirmLabel="Übernehmen" (confirm)="dialog.close({ survey: survey() })">
      <frontend-check-row
        label="Teilnehmer dürfen die Umfrage mehrfach beantworten"
        [checked]="survey().canAnswerMultipleTimes"
        (checkedChange)="change({ canAnswerMultipleTimes: $event })"
      />
      <frontend-check-row
        label="Teilnehmer dürfen Antworten bearbeiten"
        [checked]="survey().canEditOldAnswers"
        (checkedChange)="change({ canEditOldAnswers: $event })"
      />
      <frontend-check-row
        label="Mehrfachnennungen sind möglich"
        [checked]="survey().canSelectMultipleAnswers"
        (checkedChange)="change({ canSelectMultipleAnswers: $event })"
      />
      <ui-buttoned-number-input
        label="Wartezeit nach Beantwortung"
        suffix=" Sekunden"
        [min]="0"
        [step]="10"
        [value]="survey().waitingTime"
        (valueChange)="change({ waitingTime: $event })"
      />
      <p>{{ waiting() }}</p>
      <frontend-form-field label="Standard Antwortenstil">
        <p-select
          appendTo="body"
          [options]="displayStyles"
          [ngModel]="survey().displayStyle"
          (ngModelChange)="change({ displayStyle: $event })"
        />
      </frontend-form-field>
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SurveySettingsEditorDialogComponent {
  protected readonly dialog = injectDialog<SurveySettings, SurveySettings>('Data missing from SurveySettingsEditorDialog');
  /**
   * Starts as the very object that was handed in, which is why the identity check in the
   * constructor finds no change at first.
   */
  protected readonly survey = signal(this.dialog.data.survey);
  /**
   * The option with the value null isn't offered, so a style picked here is always a concrete one.
   */
  protected readonly displayStyles = SurveyDisplayStyleOptions.filter(({ value }) => value !== null);
  /**
   * Puts the settings into one sentence. With 0 seconds the time becomes "nicht", so it reads that
   * nobody has to wait; 1 gives "1 Sekunde" and 30 gives "30 Sekunden". Participants are named
   * only where they may answer more than once.
   */
  protected readonly waiting = computed(() => {
    const { canAnswerMultipleTimes, waitingTime } = this.survey();
    const groups = canAnswerMultipleTimes ? 'Betrachter & Teilnehmer' : 'Betrachter';
    const time = waitingTime > 1 ? `${waitingTime} Sekunden` : waitingTime === 1 ? '1 Sekunde' : 'nicht';
    return `Nach der Beantwortung müssen ${groups} ${time} warten, bis erneut geantwortet werden kann.`;
  });

  constructor() {
    // Compares objects, not their contents: ticking a box and unticking it again still counts as a
    // change, because each step made a new object.
    protectChanges(() => this.survey() !== this.dialog.data.survey);
  }

  protected change(settings: Partial<Survey>): void {
    // Later keys win, so just the given settings are replaced. Spreading instead of assigning
    // keeps the handed-in survey intact and lets the signal notify its readers.
    this.survey.update((survey) => ({ ...survey, ...settings }));
  }
}
