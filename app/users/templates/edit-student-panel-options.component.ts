/*
 * Lists the templates in a table and lets staff create, open and delete them. The list is one
 * resource: a failed creation reloads it, a successful deletion filters it in place. Creating
 * posts a template first and then tries to open the grid editor; if this screen is gone by then,
 * or the navigation reports that nothing opened, the new template is deleted again. Opening and
 * deleting go by gridId, not by the template's id.
 */
import { ChangeDetectionStrategy, Component, DOCUMENT, DestroyRef, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import type { MenuItem } from 'primeng/api';
import { Button } from 'primeng/button';
import { EMPTY, switchMap, tap } from 'rxjs';
import { type StudentGridTemplate, StudentGridTemplateService } from '../../core/boards/student-grid-template.service';
import { action } from '../../core/dialogs/action';
import { Dialogs } from '../../core/dialogs/dialogs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { staffTable } from '../../staff-kit/table/staff-table';
import { openBoard } from '../../editing/open-board';

/** The boards from which participants' boards are made. */
@Component({
  selector: 'frontend-edit-student-panel-options',
  imports: [Button, staffTable],
  template: `
    <div class="tools">
      <p-button
        label="Neue Vorlage"
        icon="custom-icon-add"
        severity="secondary"
        [raised]="true"
        [loading]="createNewTemplate.isRunning()"
        (onClick)="createNewTemplate.run()"
      />
      <p-button
        label="Bearbeiten"
        icon="custom-icon-edit"
        severity="secondary"
        [raised]="true"
        [disabled]="!selected().length"
        (onClick)="navToTemplatePanel(selected()[0])"
      />
    </div>
    <frontend-staff-table
      label="Teilnehmervorlagen"
      empty="Noch keine Vorlagen."
      failure="Die Teilnehmervorlagen konnten nicht geladen werden."
      selectByClick="one"
      sortBy="name"
      descending
      tickBoxes
      [pageSizes]="[9, 18, 27]"
      [menu]="entriesOf"
      [(selection)]="selected"
      (open)="navToTemplatePanel($event)"
    >
      <ng-template #head><th sortBy="name">Vorlagen</th></ng-template>
      <ng-container *frontendRow="let template of availableStudentTemplates">
        <td>{{ template.name }}</td>
      </ng-container>
    </frontend-staff-table>
  `,
  styleUrl: '../member-list.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditStudentPanelOptionsComponent {
  private readonly templateService = inject(StudentGridTemplateService);
  /**
   * Its answer decides the fate of a new template: anything falsy from navigateToGridEditor()
   * leads to its deletion.
   */
  private readonly navigationService = inject(NavigationService);
  private readonly dialogs = inject(Dialogs);
  private readonly toast = inject(ToastService);
  private readonly document = inject(DOCUMENT);
  /**
   * Read after the service has answered. If this component has been destroyed by then, no
   * navigation is tried and the new template is removed.
   */
  private readonly destroyRef = inject(DestroyRef);

  /**
   * Loads once, as it has no params, and again on reload(). The table gets the resource itself and
   * not its value.
   */
  protected readonly availableStudentTemplates = rxResource({ stream: () => this.templateService.getAllStudentGridTemplates() });
  /**
   * Bound both ways to the table. The edit button is disabled while this is empty, so
   * selected()[0] exists when it is clicked.
   */
  protected readonly selected = signal<readonly StudentGridTemplate[]>([]);

  /** It gets its name and its size in the board editor. */
  protected readonly createNewTemplate = action(
    () =>
      this.templateService.postStudentGridTemplates().pipe(
        // It may be there although its answer got lost.
        tap({ error: () => this.availableStudentTemplates.reload() }),
        switchMap(async ({ data }) => ({
          gridId: data.id,
          isOpen: !this.destroyRef.destroyed && (await this.navigationService.navigateToGridEditor(data.id, true, undefined)),
        })),
        // Somebody has gone elsewhere: nobody will ever name or fill it.
        switchMap(({ gridId, isOpen }) => (isOpen ? EMPTY : this.templateService.deleteStudentGridTemplate(gridId))),
      ),
    { failure: 'Die Vorlage konnte nicht erstellt werden.' },
  );

  /**
   * An arrow function in a field, because the table gets it as a value: "this" must still be this
   * component when the menu is built.
   */
  protected readonly entriesOf = (template: StudentGridTemplate): MenuItem[] => [
    { label: 'Vorlage Bearbeiten', icon: 'custom-icon-edit', command: () => this.navToTemplatePanel(template) },
    { label: 'Vorlage Löschen', icon: 'custom-icon-delete', command: () => this.deleteTemplate(template) },
  ];

  /**
   * Shared by the edit button, the table's open event and the menu. Unlike createNewTemplate it
   * doesn't go through the navigation service, and nothing is deleted if the board fails to open.
   */
  protected navToTemplatePanel({ gridId }: StudentGridTemplate): void {
    openBoard(this.document, gridId);
  }

  /**
   * The request is sent only once confirm() emits.
   */
  private deleteTemplate({ gridId, name }: StudentGridTemplate): void {
    this.dialogs
      .confirm({ caption: 'Teilnehmervorlage Löschen', description: `Soll die Vorlage "${name}" wirklich gelöscht werden?` })
      .pipe(switchMap(() => this.templateService.deleteStudentGridTemplate(gridId)))
      .subscribe({
        // Takes the row out without loading the list again: of the boards 4, 7 and 9, deleting 7
        // leaves 4 and 9. Where no list is loaded it stays undefined.
        next: () => this.availableStudentTemplates.update((templates) => templates?.filter((template) => template.gridId !== gridId)),
        // The row stays, since only a successful deletion filters the list.
        error: (error: unknown) => showFailure(this.toast, 'Die Vorlage konnte nicht gelöscht werden', error),
      });
  }
}
