/*
 * Wraps the H5P editor in a dialog and turns what it saves into the record that a page keeps.
 * Confirming runs the editor's save; on success the dialog closes with the record, on failure it
 * shows a message. The confirm button stays disabled until the editor is ready.
 */
import { ChangeDetectionStrategy, Component, inject, viewChild } from '@angular/core';
import { action } from '../../core/dialogs/action';
import { injectDialog } from '../../core/dialogs/dialogs';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { isUnreachable } from '../../core/platform/http/until-connected';
import type { H5pTaskContentRecord } from '../../model/mappers/records/task.record';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { ContentRequestFactory } from '../../editing/content-kinds/content-request-factory';
import type { ContentDialogData } from '../properties/content-dialogs';
import { H5pEditorComponent } from './h5p-editor.component';

/**
 * Makes or changes an exercise of the H5P service. The service stores it at once, but as another one: the page shows it when
 * it is saved.
 */
@Component({
  selector: 'frontend-h5p-editor-dialog',
  imports: [DialogFrameComponent, H5pEditorComponent],
  template: `
    <frontend-dialog-frame confirmLabel="Übernehmen" withIcons [action]="save" [confirmDisabled]="editor().status() !== 'ready'">
      <frontend-h5p-editor-component [contentId]="dialog.data?.content?.h5pContentId" />
    </frontend-dialog-frame>
  `,
  styles: `
    frontend-h5p-editor-component {
      flex: 1 0 60vh;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class H5pEditorDialogComponent {
  private readonly contentRequestFactory = inject(ContentRequestFactory);
  protected readonly dialog = injectDialog<ContentDialogData<H5pTaskContentRecord> | undefined, H5pTaskContentRecord>();
  /**
   * A required view child can't be read before the view exists, so it is read inside functions and
   * the template.
   */
  protected readonly editor = viewChild.required(H5pEditorComponent);

  protected readonly save = action(() => this.editor().save(), {
    // The hint at empty fields would mislead when the service can't be reached, so it is left out
    // then.
    failure: (error) =>
      `Die H5P-Aufgabe konnte nicht gespeichert werden.${isUnreachable(error) ? '' : ' Bitte prüfen Sie, ob alle Felder ausgefüllt sind.'}`,
    // Order matters: points and taskId are defaults that an existing content overrides, while id,
    // library, title and style come after it and replace the old ones. A task with 5 points keeps
    // them.
    done: ({ contentId, metadata }) =>
      this.dialog.close({
        // How many points there are is known to the services.
        points: 0,
        taskId: '',
        ...this.dialog.data?.content,
        h5pContentId: contentId,
        library: metadata?.mainLibrary ?? '',
        textContent: this.contentRequestFactory.createTextContentRequest(metadata?.title ?? ''),
        style: this.contentRequestFactory.createTaskContentStyle(),
      }),
  });

  constructor() {
    // Passed as a function because the editor doesn't exist yet in the constructor.
    protectChanges(() => this.editor().isTouched());
  }
}
