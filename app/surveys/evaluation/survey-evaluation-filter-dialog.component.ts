import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { DatePicker } from 'primeng/datepicker';
import { MultiSelect } from 'primeng/multiselect';
import { injectDialog } from '../../core/dialogs/dialogs';
import type { SurveyAnswerFilter } from '../../core/resources/surveys/survey-file-helpers';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { createEvaluationFilter } from './evaluation';

export interface EvaluationFilterData {
  filters: readonly SurveyAnswerFilter[];
  /** Answers can be changed after they were given. */
  canBeEdited: boolean;
  links: readonly string[];
  roles: readonly string[];
}

@Component({
  selector: 'frontend-survey-evaluation-filter-dialog',
  imports: [DatePicker, DialogFrameComponent, FormsModule, MultiSelect],
  template: `
    <frontend-dialog-frame confirmLabel="Bestätigen" (confirm)="dialog.close(toFilters())">
      @if (data.canBeEdited) {
        <div class="form-field">
          <label for="editing-period">Bearbeitungszeitraum</label>
          <p-datepicker
            inputId="editing-period"
            appendTo="body"
            dateFormat="dd.mm.yy"
            selectionMode="range"
            [fluid]="true"
            [readonlyInput]="true"
            [showClear]="true"
            [showIcon]="true"
            [(ngModel)]="lastEditDateRange"
          />
        </div>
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

  protected readonly lastEditDateRange = signal<(Date | null)[] | null>(this.storedPeriod());
  protected readonly choices = [
    { type: 'role' as const, label: 'Rollen', options: this.data.roles, chosen: signal<string[] | null>(this.stored('role')) },
    { type: 'link' as const, label: 'Links', options: this.data.links, chosen: signal<string[] | null>(this.stored('link')) },
  ];

  protected toFilters(): SurveyAnswerFilter[] {
    const answers = this.data.filters.filter(({ filterType }) => filterType === 'answer');
    const [from, to] = this.lastEditDateRange() ?? [];
    const period = from ? [{ ...createEvaluationFilter('editingdate'), from, to: to ?? from }] : [];
    const chosen = this.choices.flatMap(({ type, chosen }) =>
      chosen()?.length ? { ...createEvaluationFilter(type), roleOrLink: chosen() ?? [] } : [],
    );
    return [...answers, ...period, ...chosen];
  }

  private stored(type: SurveyAnswerFilter['filterType']): string[] {
    return [...(this.data.filters.find(({ filterType }) => filterType === type)?.roleOrLink ?? [])];
  }

  private storedPeriod(): Date[] | null {
    const filter = this.data.filters.find(({ filterType }) => filterType === 'editingdate');
    return filter?.from && filter.to ? [filter.from, filter.to] : null;
  }
}
