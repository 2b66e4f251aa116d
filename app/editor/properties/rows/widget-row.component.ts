/*
 * Shows a widget's entry and opens its editor on request. When the editor hands back a widget,
 * edit stores it on the content as a request record, writes its new description into the canvas
 * texts and only then announces the update. If the editor emits nothing, the content stays as it
 * was.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import type Konva from 'konva';
import { Dialogs } from '../../../core/dialogs/dialogs';
import { TtsService } from '../../../core/media/sound/tts.service';
import type { EditorContent } from '../../../model/editor/editor-content';
import { toWidgetContentRequest } from '../../../model/mappers/widget-content.mapper';
import { WidgetEditorDialogs } from '../../../widgets/shared/editor/widget-editor-dialogs';
import { WidgetEditorTableItemComponent } from '../../../widgets/shared/editor/widget-editor-table-item.component';
import { WidgetDescriptionService } from '../../../widgets/shared/widget-description.service';
import { EditorSession } from '../../editor-session';
import { ContentButtonsComponent } from '../shared/content-buttons.component';

@Component({
  selector: 'frontend-widget-row',
  imports: [ContentButtonsComponent, WidgetEditorTableItemComponent],
  template: `
    <widget-editor-table-item [widgetRequest]="record()" (requestEdit)="edit()" />
    <frontend-content-buttons [content]="content()" />
  `,
  styleUrl: '../shared/rows.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WidgetRowComponent {
  private readonly session = inject(EditorSession);
  private readonly widgetDescriptionService = inject(WidgetDescriptionService);
  /**
   * Made by hand, so each row has its own. The inject calls work here because field initializers
   * run in an injection context; inside edit they would throw.
   */
  private readonly widgetEditorDialogs = new WidgetEditorDialogs(inject(Dialogs), inject(TtsService).createTtsFunction);

  readonly content = input.required<EditorContent<'WidgetContent'>>();
  protected readonly record = this.session.asItIsNow(() => this.content().content);

  protected edit(): void {
    // Read once, before the editor opens. Should the row be given another content meanwhile, the
    // result still goes to the one that was edited.
    const content = this.content();
    this.widgetEditorDialogs.edit(this.session.pageMode(), content.content).subscribe((widget) => {
      content.content = toWidgetContentRequest(widget);
      // Made from the record just stored, so the description fits the new widget and not the old
      // one.
      const description = this.widgetDescriptionService.createEditorDescription(content.content);
      const shape = content.konvaNode as Konva.Group | undefined;
      // Every Text node in the widget's group gets the same description. A content without a node
      // on the canvas falls back to an empty list, and nothing is drawn.
      for (const text of shape?.find<Konva.Text>('Text') ?? []) text.text(description);
      this.session.contentUpdate$.next();
    });
  }
}
