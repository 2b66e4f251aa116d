import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import type { EditorContent } from '../../../model/editor/editor-content';
import { EditorSession } from '../../editor-session';
import { ContentButtonsComponent } from '../shared/content-buttons.component';
import { NamedEditComponent } from '../shared/named-edit.component';

@Component({
  selector: 'frontend-boxed-link-row',
  imports: [ContentButtonsComponent, NamedEditComponent],
  template: `
    <frontend-named-edit label="Text:" writable [editable]="false" [name]="record().text" (renamed)="change({ text: $event })" />
    @if (record().attachmentId === null || record().attachmentId === undefined) {
      <frontend-named-edit
        label="Link:"
        writable
        [editable]="false"
        [name]="record().externalLink ?? ''"
        (renamed)="change({ externalLink: $event })"
      />
    }
    <frontend-content-buttons [content]="content()" />
  `,
  styleUrl: '../shared/rows.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BoxedLinkRowComponent {
  private readonly session = inject(EditorSession);

  readonly content = input.required<EditorContent<'BoxedLinkContent'>>();
  protected readonly record = this.session.asItIsNow(() => this.content().content);

  protected change(changes: { text?: string; externalLink?: string }): void {
    Object.assign(this.content().content, changes);
    this.session.contentUpdate$.next();
  }
}
