/*
 * Hands a link box to its own editor and removes the box when that editor asks for it.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import type { EditorContent } from '../../../model/editor/editor-content';
import { BoxedLinkContentEditorComponent } from '../../links/boxed-link-content-editor.component';
import { EditorSession } from '../../editor-session';
import { ContentActions } from '../content-actions';

@Component({
  selector: 'frontend-boxed-link-row',
  imports: [BoxedLinkContentEditorComponent],
  template: `
    <frontend-editor-table-boxed-link-content
      [content]="content()"
      [panelId]="session.panel()?.id ?? 0"
      (delete)="actions.removeContent(content())"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BoxedLinkRowComponent {
  /**
   * Not private, since the template reads the panel from it. While the session has no panel, the
   * editor gets 0 as the id, so its input is a number in either case.
   */
  protected readonly session = inject(EditorSession);
  protected readonly actions = inject(ContentActions);

  readonly content = input.required<EditorContent<'BoxedLinkContent'>>();
}
