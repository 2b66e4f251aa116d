/*
 * Keeps a list of stored layouts and the one selected in it, and offers to choose, save, rename
 * and delete. The list is loaded once at the start; after that each successful request is repeated
 * on the local list instead of loading it anew. Saving and renaming first ask for a name, deleting
 * asks for confirmation, and only then does a request go out. Choosing a template is reported to
 * the parent, which has to apply it: nothing here changes the layout itself.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, input, output, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { Select } from 'primeng/select';
import { Tooltip } from 'primeng/tooltip';
import { EMPTY, type Observable, filter, map, switchMap } from 'rxjs';
import { ConfirmationHelper } from '../../core/boards/confirmation-helper';
import { Dialogs } from '../../core/dialogs/dialogs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { LayoutTemplateService } from '../../core/resources/layout-templates/layout-template.service';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import { toLayoutTemplateRenameRequest, toLayoutTemplateRequest } from '../../model/mappers/layout-template.mapper';
import type { LayoutTemplate } from '../../model/templates/layout-template';
import { askForName } from '../../staff-kit/name-dialog/ask-for-name';
import type { Layout } from './layout-draft';
import { LayoutPreviewComponent } from './layout-preview.component';

/** The stored layouts: to take one, to keep the present one, to rename and to delete. What fails is logged with its request. */
@Component({
  selector: 'frontend-layout-templates',
  imports: [Button, FormsModule, LayoutPreviewComponent, Select, Tooltip],
  template: `
    <p-select
      ariaLabel="Vorlage auswählen"
      placeholder="Vorlage auswählen"
      optionLabel="name"
      dataKey="id"
      [options]="templates()"
      [ngModel]="isChoosing() ? null : template()"
      (onShow)="isChoosing.set(true)"
      (onHide)="isChoosing.set(false)"
      (ngModelChange)="template.set($event); chosen.emit($event)"
    >
      <ng-template #item let-option>
        <span class="template"><frontend-layout-preview [template]="option" />{{ option.name }}</span>
      </ng-template>
      <ng-template #selectedItem let-option>
        <span class="template"><frontend-layout-preview [template]="option" />{{ option.name }}</span>
      </ng-template>
    </p-select>
    <p-button
      icon="custom-icon-edit"
      ariaLabel="Vorlage umbenennen"
      pTooltip="Vorlage umbenennen"
      [text]="true"
      [disabled]="!template()"
      (onClick)="rename()"
    />
    <p-button
      icon="custom-icon-delete"
      ariaLabel="Vorlage löschen"
      pTooltip="Vorlage löschen"
      [text]="true"
      [disabled]="!template()"
      (onClick)="remove()"
    />
    <p-button icon="custom-icon-save" ariaLabel="Als Vorlage speichern" pTooltip="Als Vorlage speichern" [text]="true" (onClick)="save()" />
  `,
  styles: `
    :host,
    .template {
      display: flex;
      align-items: center;
    }
    :host {
      flex-wrap: wrap;
    }
    .template {
      gap: var(--space);
    }
    p-select {
      width: 14rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LayoutTemplatesComponent {
  private readonly layoutTemplateService = inject(LayoutTemplateService);
  private readonly confirmationHelper = inject(ConfirmationHelper);
  private readonly dialogs = inject(Dialogs);
  private readonly toastService = inject(ToastService);
  private readonly destroyRef = inject(DestroyRef);

  /** What can be kept as a template. */
  readonly layout = input.required<Layout>();
  /**
   * Emits only for a choice in the select. Saving, renaming and deleting set the selected template
   * without it, so the parent's layout stays as it is.
   */
  readonly chosen = output<LayoutTemplate>();

  /**
   * Replaced by a new array on each change, never changed in place: a signal tells its readers
   * nothing when it gets the same array again.
   */
  protected readonly templates = signal<LayoutTemplate[]>([]);
  /**
   * While this is undefined, the buttons for renaming and deleting are disabled.
   */
  protected readonly template = signal<LayoutTemplate | undefined>(undefined);
  /** Meanwhile none counts as chosen: the same one can be taken again. */
  protected readonly isChoosing = signal(false);

  constructor() {
    this.load();
  }

  protected save(): void {
    this.askForName()
      .pipe(
        switchMap((name) => {
          // Read only when the name has arrived, so what gets stored is the layout of that moment
          // and not the one from when the question was asked.
          const { rowTemplate, columnTemplate, cells } = this.layout();
          return this.layoutTemplateService.createLayoutTemplate(toLayoutTemplateRequest(name, rowTemplate, columnTemplate, [...cells]));
        }),
      )
      .subscribe({
        // The service's answer goes to the end of the list and becomes the selected template, so
        // that it can be renamed or deleted by its id right away.
        next: (template) => {
          this.templates.update((templates) => [...templates, template]);
          this.template.set(template);
        },
        error: (error: unknown) => {
          showFailure(this.toastService, 'Die Vorlage konnte nicht gespeichert werden.', error);
          this.load(); // it may be there although its answer got lost
        },
      });
  }

  /**
   * Replaces the whole list but leaves the selected template alone. When it fails, the list stays
   * as it was and the user sees no message. It also runs after a failed save, outside the
   * constructor, where takeUntilDestroyed can't find the DestroyRef by itself; that is why it is
   * passed in.
   */
  private load(): void {
    this.layoutTemplateService
      .getLayoutTemplates()
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({ next: (templates) => this.templates.set(templates), error: loggedWithRequest });
  }

  /**
   * Works on the template that was selected at the start, even if the selection changes before the
   * answer comes. An unchanged name ends here without a request. The result is a copy of the
   * template with the new name; what the service answers is not used.
   */
  protected rename(): void {
    const template = this.template();
    if (!template) return;
    this.askForName(template)
      .pipe(
        filter((name) => name !== template.name),
        switchMap((name) =>
          this.layoutTemplateService
            .renameLayoutTemplate(template.id, toLayoutTemplateRenameRequest(name))
            .pipe(map(() => ({ ...template, name }))),
        ),
      )
      .subscribe({
        // Swaps the copy in by id, so the template keeps its place: with ids 4, 7 and 9, renaming
        // 7 leaves it in the middle.
        next: (renamed) => {
          this.templates.update((templates) => templates.map((other) => (other.id === renamed.id ? renamed : other)));
          this.template.set(renamed);
        },
        error: (error: unknown) => showFailure(this.toastService, 'Die Vorlage konnte nicht umbenannt werden.', error),
      });
  }

  /**
   * Without confirmation EMPTY completes with no value, so no request is sent and the list stays
   * untouched.
   */
  protected remove(): void {
    const template = this.template();
    if (!template) return;
    this.confirmationHelper
      .getConfirmation('Die Vorlage wirklich löschen?', 'Vorlage löschen')
      .pipe(switchMap((isConfirmed) => (isConfirmed ? this.layoutTemplateService.deleteLayoutTemplate(template.id) : EMPTY)))
      .subscribe({
        // Taken out by id, because a rename puts another object with the same id into the list.
        next: () => {
          this.templates.update((templates) => templates.filter(({ id }) => id !== template.id));
          this.template.set(undefined);
        },
        error: (error: unknown) => showFailure(this.toastService, 'Die Vorlage konnte nicht gelöscht werden.', error),
      });
  }

  /**
   * With a template it asks for that one's new name, without one for the name of a new template.
   */
  private askForName(template?: LayoutTemplate): Observable<string> {
    // The template's own name doesn't count as taken. With A, B and C stored, renaming B gives A
    // and C; for a new template there is no id to leave out, and all three are taken.
    const taken = this.templates()
      .filter(({ id }) => id !== template?.id)
      .map(({ name }) => name);
    const request = { name: template?.name ?? 'Neue Vorlage', label: 'Vorlagen Name', taken };
    return askForName(this.dialogs, 'Geben Sie dieser Vorlage einen Namen', request, '50vw');
  }
}
