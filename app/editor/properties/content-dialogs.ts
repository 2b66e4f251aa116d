import { Injectable, type Type, inject } from '@angular/core';
import { EMPTY, type Observable } from 'rxjs';
import { type DialogOptions, Dialogs } from '../../core/dialogs/dialogs';
import { roomDialogs } from '../../editing/room-dialogs';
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
  | 'boxedClip'
  | 'clipMarkup'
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

/** What a dialog gets in which a single content is made or changed. It works on copies, and answers the new record. */
export interface ContentDialogData<Content> {
  /** Absent: a new one. */
  content?: Content;
  /** Off: for a tile. */
  pageMode: boolean;
}

/**
 * The dialogs in which contents are edited. The property table offers what stands here, and loads each on first use; what a
 * dialog is given and what it answers is said where `ContentActions` opens it.
 */
export const contentDialogs: { [Name in DialogName]?: DialogLoader } = {
  videoCapture: () => import('../videos/video-capture-dialog.component').then((m) => m.VideoCaptureDialogComponent),
  WebContent: () => import('../web-pages/web-config-dialog.component').then((m) => m.WebConfigDialogComponent),
  HtmlContent: () => import('../web-pages/html-config-dialog.component').then((m) => m.HtmlConfigDialogComponent),
  clip: () => import('../clips/yt-edit-dialog.component').then((m) => m.YtEditDialogComponent),
  boxedClip: () => import('../clips/yt-embed-dialog.component').then((m) => m.YtEmbedDialogComponent),
  clipMarkup: () => import('../clips/yt-embed-dialog.component').then((m) => m.YtEmbedDialogComponent),
  GameContent: () => import('../games/game-dialog.component').then((m) => m.GameDialogComponent),
  ListContent: roomDialogs.pickList,
  H5pTaskContent: () => import('../h5p/h5p-editor-dialog.component').then((m) => m.H5pEditorDialogComponent),
  frame: () => import('../pictures/boxes/boxed-content-style-dialog.component').then((m) => m.BoxedContentStyleDialogComponent),
  playOrder: () => import('../pictures/boxes/boxed-content-play-dialog.component').then((m) => m.BoxedContentPlayDialogComponent),
  crop: () => import('../pictures/crop/image-crop-dialog.component').then((m) => m.ImageCropDialogComponent),
  pictureEditor: () => import('../pictures/censoring/image-editor-dialog.component').then((m) => m.ImageEditorDialogComponent),
  ...Object.fromEntries(Object.entries(taskEditors).map(([type, { load }]) => [type, load])),
  pdfVoiceover: () => import('../pdf/pdf-voice-over-dialog.component').then((m) => m.PdfVoiceOverDialogComponent),
  linkAttachment: () => import('../links/link-attachment-dialog.component').then((m) => m.LinkAttachmentDialogComponent),
};

/** Their windows, where they aren't just called "Bearbeiten". */
const windows: { [Name in DialogName]?: DialogOptions } = {
  clip: { header: 'YouTube Video Editor', width: '32rem' },
  boxedClip: { header: 'Webvideobox Embed Generator', width: '32rem' },
  clipMarkup: { header: 'YouTube Embed Generator', width: '32rem' },
  GameContent: { header: 'Spielauswahl' },
  ListContent: { header: 'Listauswahl', width: 'min(68rem, 100vw)' },
  H5pTaskContent: { header: 'H5P', width: 'max(50vw, min(60rem, 100vw))', maximizable: true },
};

/** Opens them. */
@Injectable({ providedIn: 'root' })
export class ContentDialogs {
  private readonly dialogs = inject(Dialogs);

  /** Ends without a value when somebody cancels, or when there is no such dialog. */
  open<Result>(name: DialogName, options: Partial<DialogOptions>): Observable<Result> {
    const load = contentDialogs[name];
    if (!load) return EMPTY;
    return this.dialogs.open<Result>(load, { header: 'Bearbeiten', ...options, ...windows[name] });
  }
}
