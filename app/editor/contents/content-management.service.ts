/*
 * Taking a content off runs in a fixed order: selection mark and canvas node of it and its boxes,
 * then the page's data, then what other services hold about it, and last the handles and fit of
 * the canvas. Without a canvas it stops before that last step. The variants for boxed media find
 * the box around a given record in one cell and pass it to the same removal.
 */
import { Injectable, inject } from '@angular/core';
import { KonvaService } from '../../canvas/konva.service';
import { PanelNameService } from '../../core/boards/panel-name.service';
import { SurveyService } from '../../core/resources/surveys/survey.service';
import type { CanvasEditorState } from '../../model/canvas/canvas-editor-state';
import type { ContentPage } from '../../model/editor/content-page';
import type { EditorContent } from '../../model/editor/editor-content';
import type {
  AudioContentRecord,
  PictureContentRecord,
  VideoContentRecord,
  WebContentRecord,
} from '../../model/mappers/records/media.record';
import { removeContent } from '../../model/editor/remove-content';
import { EditorSelectionService } from './editor-selection.service';

/** Takes contents off an open page, and off its canvas. */
@Injectable({ providedIn: 'root' })
export class ContentManagementService {
  private readonly konvaService = inject(KonvaService);
  private readonly editorSelectionService = inject(EditorSelectionService);
  private readonly panelNameService = inject(PanelNameService);
  private readonly surveyService = inject(SurveyService);

  /** Boxes go with their picture. What stays takes the room on the canvas. */
  removeContent(page: ContentPage, content: EditorContent, canvas?: CanvasEditorState): void {
    for (const removed of [content, ...content.childrenContents]) {
      // Comes while the node still stands, since taking the mark off sets the old stroke on that
      // shape again.
      this.editorSelectionService.removeContent(removed);
      removed.konvaNode?.destroy();
      removed.konvaNode = undefined;
    }
    removeContent(page, content);
    // Pages without one say nothing of it, since a box may have named the panel.
    if (content.type === 'WebContent' || content.type === 'BoxedWebVideoContent') this.panelNameService.setWebContentName(undefined);
    if (content.type === 'SurveyContent') this.surveyService.removeLink(content.content);
    if (!canvas) return;
    const { transformer } = canvas;
    // A destroyed shape has no stage any more, so the handles stay only around what is still
    // drawn.
    transformer?.nodes(transformer.nodes().filter((shape) => shape.getStage()));
    this.konvaService.refit(canvas, page);
  }

  removeBoxedAudioByAudio(page: ContentPage, audio: AudioContentRecord, cellIndex: number): void {
    this.removeBox(page, cellIndex, (box) => box.type === 'BoxedAudioContent' && box.content.audioContent === audio);
  }

  removeBoxedVideoByVideo(page: ContentPage, video: VideoContentRecord, cellIndex: number): void {
    this.removeBox(page, cellIndex, (box) => box.type === 'BoxedVideoContent' && box.content.videoContent === video);
  }

  removeBoxedPictureByPicture(page: ContentPage, picture: PictureContentRecord, cellIndex: number): void {
    this.removeBox(page, cellIndex, (box) => box.type === 'BoxedPictureContent' && box.content.pictureContent === picture);
  }

  removeBoxedWebVideoByVideo(page: ContentPage, video: WebContentRecord, cellIndex: number): void {
    this.removeBox(page, cellIndex, (box) => box.type === 'BoxedWebVideoContent' && box.content.webContent === video);
  }

  private removeBox(page: ContentPage, cellIndex: number, isMeant: (content: EditorContent) => boolean): void {
    // The callers compare records by identity, so an equal copy finds nothing. The first match
    // counts, and with none the page stays as it is. The cell must exist, or reading its contents
    // throws.
    const box = page.layout.cells[cellIndex].contents.find(isMeant);
    if (box) this.removeContent(page, box);
  }
}
