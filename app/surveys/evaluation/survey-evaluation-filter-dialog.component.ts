/*
 * Narrows the answers of an evaluation by editing period, role and link. The filters that come in
 * as dialog data seed local signals, and the template edits only these, so the opener's list stays
 * as it was while the dialog is open. Confirming builds a complete new filter list from the
 * signals and closes the dialog with it. Filters on single answers have no field here and are
 * carried over into that list.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MultiSelect } from 'primeng/multiselect';
import { injectDialog } from '../../core/dialogs/dialogs';
import type { SurveyAnswerFilter } from '../../core/resources/surveys/survey-answer-filter';
import { FormFieldComponent } from '../../staff-kit/form/form-field.component';
import { PeriodPickerComponent } from '../../staff-kit/period-picker/period-picker.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { createEvaluationFilter, periodFilter } from './evaluation';

export interface EvaluationFilterData {
  filters: readonly SurveyAnswerFilter[];
  /** Answers can be changed after they were given. */
  canBeEdited: boolean;
  /**
   * As with the roles, a field is shown only from two entries on. A stored choice without a
   * visible field stays in its signal and is returned on confirm.
   */
  links: readonly string[];
  roles: readonly string[];
}

@Component({
  selector: 'frontend-survey-evaluation-filter-dialog',
  imports: [DialogFrameComponent, FormFieldComponent, FormsModule, MultiSelect, PeriodPickerComponent],
  template: `
    <frontend-dialog-frame confirmLabel="Bestätigen" (confirm)="dialog.close(toFilters())">
      @if (data.canBeEdited) {
        <frontend-form-field group label="Bearbeitungszeitraum">
          <frontend-period-picker buttonBar label="Bearbeitungszeitraum" [(start)]="editedFrom" [(end)]="editedTo" />
        </frontend-form-field>
      }
      @for (choice of choices; track choice.type) {
        @if (choice.options.length > 1) {
          <p-multiselect
            appendTo="body"
            display="chip"
            [ariaLabel]="choice.label"
            [filter]="false"
            [fluid]="true"
            [options]="$any(choice.options)"
            [placeholder]="choice.label"
            [showClear]="true"
            [(ngModel)]="choice.chosen"
          />
        }
      }
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SurveyEvaluationFilterDialogComponent {
  protected readonly dialog = injectDialog<EvaluationFilterData, readonly SurveyAnswerFilter[]>(
    'Data for SurveyEvaluationFilterDialog is missing',
  );
  protected readonly data = this.dialog.data;

  /**
   * Undefined when no period was set; both ends then start out undefined. The fields below read
   * `data` while they are initialised, so it has to be declared before them.
   */
  private readonly period = this.data.filters.find(({ filterType }) => filterType === 'editingdate');
  protected readonly editedFrom = signal(this.period?.from);
  protected readonly editedTo = signal(this.period?.to);
  protected readonly choices = [
    { type: 'role' as const, label: 'Rollen', options: this.data.roles, chosen: signal<string[] | null>(this.stored('role')) },
    { type: 'link' as const, label: 'Links', options: this.data.links, chosen: signal<string[] | null>(this.stored('link')) },
  ];

  /**
   * The result replaces the former filters as a whole: whatever is not put into it here is gone
   * after confirming.
   */
  protected toFilters(): SurveyAnswerFilter[] {
    const answers = this.data.filters.filter(({ filterType }) => filterType === 'answer');
    const period = periodFilter('editingdate', this.editedFrom(), this.editedTo());
    // Null and an empty list both mean no restriction and yield no filter. With two roles chosen
    // and no link, the result holds one role filter with both names and no link filter.
    const chosen = this.choices.flatMap(({ type, chosen }) =>
      chosen()?.length ? { ...createEvaluationFilter(type), roleOrLink: chosen() ?? [] } : [],
    );
    return [...answers, ...period, ...chosen];
  }

  /**
   * Copies the names, so that the selection never shares an array with the dialog data. Without a
   * stored filter of this type the selection starts empty.
   */
  private stored(type: SurveyAnswerFilter['filterType']): string[] {
    return [...(this.data.filters.find(({ filterType }) => filterType === type)?.roleOrLink ?? [])];
  }
}
