/*
 * Lists what describeContent tells about a content, one named line each, above the shared buttons.
 * A line can bring a rename function, which makes its field writable, and the key of a dialog,
 * which gives it an edit button. After a rename the session's contentUpdate$ is told, so the
 * rename function itself only has to change the data.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import type { EditorContent } from '../../../model/editor/editor-content';
import { EditorSession } from '../../editor-session';
import { ContentActions } from '../content-actions';
import { describeContent } from '../content-description';
import { contentDialogs } from '../content-dialogs';
import { ContentButtonsComponent } from '../shared/content-buttons.component';
import { NamedEditComponent } from '../shared/named-edit.component';

/** Most kinds are edited in a dialog of their own; the row says what the content is about. */
@Component({
  selector: 'frontend-edited-elsewhere-row',
  imports: [ContentButtonsComponent, NamedEditComponent],
  template: `
    @for (line of lines(); track line.label) {
      <frontend-named-edit
        [editable]="!!line.dialog && !!dialogs[line.dialog]"
        [label]="line.label"
        [name]="line.text"
        [writable]="!!line.rename"
        (edit)="actions.edit(content(), line.dialog!)"
        (renamed)="line.rename?.($event); session.contentUpdate$.next()"
      />
    }
    <frontend-content-buttons [content]="content()" />
  `,
  styleUrl: '../shared/rows.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditedElsewhereRowComponent {
  protected readonly session = inject(EditorSession);
  protected readonly actions = inject(ContentActions);

  readonly content = input.required<EditorContent>();
  /**
   * A line gets its button only if its dialog key has an entry here, so a key without one leaves
   * the line as plain text.
   */
  protected readonly dialogs = contentDialogs;
  /**
   * The template tracks lines by label, so the lines of one content need different labels.
   */
  protected readonly lines = this.session.asItIsNow(() => describeContent(this.content(), this.session.currentContentPage()));
}
