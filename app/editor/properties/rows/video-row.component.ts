/*
 * Connects the video settings component to the editor. The content's record, its area, the page
 * and the canvas data go in. What comes out is passed on: changes to contentUpdate$, deletion to
 * ContentActions, and choosing or recording a file to ContentFiles. The row changes nothing
 * itself.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import type { EditorContent } from '../../../model/editor/editor-content';
import { EditorSession } from '../../editor-session';
import { VideoConfigComponent } from '../../videos/video-config.component';
import { ContentActions } from '../content-actions';
import { ContentFiles } from '../content-files';
import { getFileName } from '../file-names';

@Component({
  selector: 'frontend-video-row',
  imports: [VideoConfigComponent],
  template: `
    <frontend-editor-video-config
      [forwardDeletion]="true"
      [cellIndex]="content().cellIndex"
      [content]="content().content"
      [currentContentPage]="session.currentContentPage()"
      [fileName]="fileName()"
      [konvaData]="session.konvaData()"
      (changedEvent)="session.contentUpdate$.next()"
      (forwardedDeletion)="actions.removeContent(content())"
      (forwardedSelection)="files.chooseFile(content())"
      (videoCapture)="files.recordVideo(content())"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VideoRowComponent {
  /**
   * Protected and not private, since the template reads the page and the canvas data from it and
   * sends updates through it.
   */
  protected readonly session = inject(EditorSession);
  protected readonly actions = inject(ContentActions);
  protected readonly files = inject(ContentFiles);

  readonly content = input.required<EditorContent<'VideoContent'>>();
  /**
   * Needs a current page: unlike the file field, it has no empty name to fall back on.
   */
  protected readonly fileName = this.session.asItIsNow(() => getFileName(this.session.currentContentPage()!, this.content()));
}
