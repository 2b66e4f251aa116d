/*
 * Shows the name of a content's file with a button that asks ContentFiles for another. The button
 * is disabled while WorkUnderWay has something going on for this content. The name field is
 * read-only, since it isn't marked writable.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import type { EditorContent } from '../../../model/editor/editor-content';
import { WorkUnderWay } from '../../../editing/under-way/work-under-way';
import { EditorSession } from '../../editor-session';
import { ContentFiles } from '../content-files';
import { getFileName } from '../file-names';
import { NamedEditComponent } from './named-edit.component';

/** The file of a content, and the way to choose another. What is still being made of the last one would take its place. */
@Component({
  selector: 'frontend-file-field',
  imports: [NamedEditComponent],
  template: `
    <frontend-named-edit
      icon="custom-icon-folder-open"
      label="Datei:"
      [buttonLabel]="buttonLabel()"
      [disabled]="work.isFor(content())"
      [name]="fileName()"
      (edit)="files.chooseFile(content())"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FileFieldComponent {
  private readonly session = inject(EditorSession);
  protected readonly files = inject(ContentFiles);
  protected readonly work = inject(WorkUnderWay);

  readonly content = input.required<EditorContent>();
  /**
   * Also the button's tooltip and its name for screen readers. The PDF row sets "Bearbeiten"
   * instead.
   */
  readonly buttonLabel = input('Datei auswählen');

  protected readonly fileName = this.session.asItIsNow(() => {
    // getFileName needs a page to look in, so without one the name is empty.
    const page = this.session.currentContentPage();
    return page ? getFileName(page, this.content()) : '';
  });
}
