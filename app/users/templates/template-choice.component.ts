/*
 * Offers the templates in a select with a filter and passes the chosen id both ways between the
 * parent and the select. When the list arrives, the id held at that moment is looked up in it, and
 * the parent hears of one that no longer occurs. After a failed load a toast shows the parent's
 * text and the select has no options.
 */
import { ChangeDetectionStrategy, Component, inject, input, model, output } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { Select } from 'primeng/select';
import { tap } from 'rxjs';
import { StudentGridTemplateService } from '../../core/boards/student-grid-template.service';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { FormFieldComponent } from '../../staff-kit/form/form-field.component';

/** The template from which participants get their boards. */
@Component({
  selector: 'frontend-template-choice',
  imports: [FormFieldComponent, FormsModule, Select],
  template: `
    <frontend-form-field [label]="label()">
      <p-select
        appendTo="body"
        optionLabel="name"
        optionValue="id"
        [filter]="true"
        [fluid]="true"
        [options]="templates.hasValue() ? templates.value() : []"
        [placeholder]="placeholder()"
        [showClear]="!!templateId()"
        [(ngModel)]="templateId"
      />
    </frontend-form-field>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TemplateChoiceComponent {
  private readonly templateService = inject(StudentGridTemplateService);
  private readonly toast = inject(ToastService);

  readonly label = input('Teilnehmervorlage');
  readonly placeholder = input('Wählen Sie eine Teilnehmervorlage');
  /** What people read when the templates can't be had. */
  readonly failure = input.required<string>();
  /**
   * null means that nothing is chosen; the clear button is hidden then.
   */
  readonly templateId = model.required<number | null>();
  /** The chosen one has been deleted. */
  readonly missing = output();

  protected readonly templates = rxResource({
    stream: () =>
      this.templateService.getAllStudentGridTemplates().pipe(
        tap({
          // With 7 chosen and only 3 and 5 in the list, missing is emitted but templateId stays 7:
          // changing it is up to the parent. An id set later isn't checked.
          next: (templates) => {
            if (this.templateId() && !templates.some(({ id }) => id === this.templateId())) this.missing.emit();
          },
          // tap passes the error on, so the resource still ends in its error state, and hasValue()
          // keeps the template from reading value().
          error: (error: unknown) => showFailure(this.toast, this.failure(), error),
        }),
      ),
  });
}
