import { Injectable, type Type, inject } from '@angular/core';
import { EMPTY, type Observable, defer, finalize } from 'rxjs';
import { type DialogOptions, Dialogs } from '../../core/dialogs/dialogs';
import { EditorDialogs } from '../../core/dialogs/editor-dialogs';
import { taskEditors } from '../task-editors/task-editors';

type DialogLoader = () => Promise<Type<unknown>>;

export type DialogName =
  | 'frame'
  | 'playOrder'
  | 'crop'
  | 'pictureEditor'
  | 'pdfVoiceover'
  | 'linkAttachment'
  | 'videoCapture'
  | 'clip'
  | 'WebContent'
  | 'HtmlContent'
  | 'GameContent'
  | 'ListContent'
  | 'MultipleChoiceContent'
  | 'OrderingTaskContent'
  | 'CategoryAssignmentTaskContent'
  | 'SpotTheErrorsTaskContent'
  | 'LabelingTaskContent'
  | 'OpenEndedQuestionTaskContent'
  | 'H5pTaskContent';

/**
 * The dialogs in which contents are edited. The property table offers what stands here, and loads each on first use; what a
 * dialog is given and what it answers is said where `ContentActions` opens it.
 */
export const contentDialogs: { [Name in DialogName]?: DialogLoader } = {
  frame: () => import('../pictures/boxes/boxed-content-style-dialog.component').then((m) => m.BoxedContentStyleDialogComponent),
  playOrder: () => import('../pictures/boxes/boxed-content-play-dialog.component').then((m) => m.BoxedContentPlayDialogComponent),
  crop: () => import('../pictures/crop/image-crop-dialog.component').then((m) => m.ImageCropDialogComponent),
  ...Object.fromEntries(Object.entries(taskEditors).map(([type, { load }]) => [type, load])),
  pdfVoiceover: () => import('../pdf/pdf-voice-over-dialog.component').then((m) => m.PdfVoiceOverDialogComponent),
  linkAttachment: () => import('../content-kinds/boxed-link/link-attachment-dialog.component').then((m) => m.LinkAttachmentDialogComponent),
};

/** Opens them. Meanwhile keys belong to the dialog, however it closes. */
@Injectable({ providedIn: 'root' })
export class ContentDialogs {
  private readonly dialogs = inject(Dialogs);
  private readonly editorDialogs = inject(EditorDialogs);

  /** Ends without a value when somebody cancels, or when there is no such dialog. */
  open<Result>(name: DialogName, options: DialogOptions): Observable<Result> {
    const load = contentDialogs[name];
    if (!load) return EMPTY;
    return defer(() => {
      this.editorDialogs.dialogOpened = true;
      return this.dialogs.open<Result>(load, options);
    }).pipe(finalize(() => (this.editorDialogs.dialogOpened = false)));
  }
}
