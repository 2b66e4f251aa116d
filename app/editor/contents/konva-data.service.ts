import { Injectable, inject } from '@angular/core';
import { locationOfNewBox } from '../../canvas/geometry/content-fitting';
import { KonvaScalingService } from '../../canvas/konva-scaling.service';
import { KonvaService } from '../../canvas/konva.service';
import { TransformerService } from '../../canvas/transformer.service';
import type { PanelSettings } from '../../model/board/panel-settings';
import type { CanvasEditorState } from '../../model/canvas/canvas-editor-state';
import type { ContentPage } from '../../model/editor/content-page';
import type { BoxType, ContentRequests, MainType } from '../../model/editor/content-requests';
import type { EditorContent } from '../../model/editor/editor-content';
import type { StoredFile } from '../../model/editor/pending-files';
import type { BoxedContentStyleRecord, LocationRecord } from '../../model/mappers/records/boxed-content.record';
import type { TranscriptionDataRecord, WebContentRecord } from '../../model/mappers/records/media.record';
import { createAudio } from '../../editing/content-kinds/audio/audio-kind';
import { createBoxedAudio } from '../../editing/content-kinds/boxed-audio/boxed-audio-kind';
import { createBoxedLink } from '../../editing/content-kinds/boxed-link/boxed-link-kind';
import { createBoxedPicture } from '../../editing/content-kinds/boxed-picture/boxed-picture-kind';
import { createBoxedVideo } from '../../editing/content-kinds/boxed-video/boxed-video-kind';
import { createBoxedWebVideo } from '../../editing/content-kinds/boxed-web-video/boxed-web-video-kind';
import { createInputbox } from '../../editing/content-kinds/inputbox/inputbox-kind';
import { createPicture } from '../../editing/content-kinds/picture/picture-kind';
import type { BoxSize } from '../../editing/content-kinds/shared/new-box';
import { createVideo } from '../../editing/content-kinds/video/video-kind';
import { createHtmlPage } from '../../editing/content-kinds/web/web-kind';
import { ContentRequestFactory } from '../../editing/content-kinds/content-request-factory';
import { LocalFiles } from '../../editing/media/local-files';
import { addContent } from '../../model/editor/add-content';
import { nextOrder } from '../properties/play-order';
import { noteTexts } from '../saving/page-speech';
import { EditorSelectionService } from './editor-selection.service';

/** The canvas on which the page is shown at present; other pages are drawn when somebody turns to them. */
type Canvas = CanvasEditorState | undefined;

/** Pixels, but for the ratio of width to height. */
export interface VideoSize extends BoxSize {
  aspectRatio: number;
}

/** What may be known of a new box. */
export interface NewBox {
  /** For its frame, unless the box has one of its own. */
  panelSettings?: PanelSettings;
  /** Somebody has drawn it there. */
  location?: LocationRecord;
  style?: BoxedContentStyleRecord | null;
}

export interface NewFileBox extends NewBox {
  /** From which its sound was spoken. */
  transcriptionData?: TranscriptionDataRecord;
  /** Of a video. */
  videoSize?: VideoSize;
  /** When it is played; without it after all others. */
  order?: number;
}

export type FileBoxType = 'BoxedPictureContent' | 'BoxedVideoContent' | 'BoxedAudioContent';

const usualVideoRatio = 16 / 9;

/**
 * The one place where a new content enters an open page: with its file noted, drawn and selected. Of a stored file the page
 * gets a copy.
 */
@Injectable({ providedIn: 'root' })
export class KonvaDataService {
  private readonly contentRequestFactory = inject(ContentRequestFactory);
  private readonly localFiles = inject(LocalFiles);
  private readonly konvaService = inject(KonvaService);
  private readonly editorSelectionService = inject(EditorSelectionService);
  private readonly konvaScalingService = inject(KonvaScalingService);
  private readonly transformerService = inject(TransformerService);

  readonly addPictureFile = this.fromFile('PictureContent', createPicture);
  readonly addPdfFile = this.fromFile('PdfContent', createPicture);
  readonly addVideoFile = this.fromFile('VideoContent', createVideo);
  readonly addHtmlFile = this.fromFile('WebContent', createHtmlPage);

  /** For what a dialog has made, and all that has no operation of its own here. */
  add<Type extends MainType>(
    type: Type,
    record: ContentRequests[Type],
    page: ContentPage,
    canvas: Canvas,
    cellIndex: number,
    file?: File | StoredFile,
  ): EditorContent<Type> {
    const added = addContent(page, cellIndex, type, record);
    const content = added as EditorContent;
    if (file) page.layout.cells[cellIndex].setFile(content, file);
    if (!canvas) return added;
    this.konvaService.refit(canvas, page);
    this.konvaService.addContentToKonva(canvas, content, page);
    if (content.konvaNode && canvas.transformer) this.transformerService.selectNode(canvas.transformer, content.konvaNode);
    return added;
  }

  /** @param target whose default style the text takes: "panel" or "page" */
  addText(page: ContentPage, canvas: Canvas, target: string, cellIndex: number): void {
    this.add('TextContent', this.contentRequestFactory.createTextContentRequest(undefined, target), page, canvas, cellIndex);
  }

  /** Sounds aren't drawn. */
  addAudioFile(file: File | StoredFile, page: ContentPage, cellIndex: number, transcriptionData?: TranscriptionDataRecord) {
    const audio = addContent(page, cellIndex, 'AudioContent', createAudio(this.localFiles.referenceTo(file), transcriptionData));
    page.layout.cells[cellIndex].setFile(audio, file);
    noteTexts(page, audio);
    return audio;
  }

  addFileAsBoxedContent(
    file: File | StoredFile,
    page: ContentPage,
    canvas: Canvas,
    cellIndex: number,
    type: FileBoxType,
    box: NewFileBox = {},
  ): EditorContent {
    const { location, order = nextOrder(page, cellIndex), transcriptionData, videoSize } = box;
    const reference = this.localFiles.referenceTo(file);
    const records = {
      BoxedPictureContent: () => createBoxedPicture(reference, order, location),
      BoxedVideoContent: () => createBoxedVideo(reference, this.videoBoxSize(page, cellIndex, videoSize), order),
      BoxedAudioContent: () => createBoxedAudio(reference, order, transcriptionData, location),
    };
    return this.addBoxedContent(type, records[type](), page, canvas, cellIndex, box, file);
  }

  addBoxedWebVideoContent(
    page: ContentPage,
    canvas: Canvas,
    video: WebContentRecord,
    autoFullscreen: boolean,
    transparencyMode: boolean,
    cellIndex: number,
    panelSettings?: PanelSettings,
  ): void {
    const size = this.videoBoxSize(page, cellIndex);
    const record = createBoxedWebVideo(video, autoFullscreen, transparencyMode, size, nextOrder(page, cellIndex));
    this.addBoxedContent('BoxedWebVideoContent', record, page, canvas, cellIndex, { panelSettings });
  }

  addCheckboxContent(page: ContentPage, canvas: Canvas, cellIndex: number, box: NewBox = {}): void {
    const record = this.contentRequestFactory.createCheckboxContentRequest(box.location);
    this.addBoxedContent('CheckboxContent', record, page, canvas, cellIndex, box);
  }

  addInputboxContent(page: ContentPage, canvas: Canvas, cellIndex: number, box: NewBox = {}, placeholder?: string): void {
    this.addBoxedContent('InputboxContent', createInputbox(box.location, placeholder), page, canvas, cellIndex, box);
  }

  /** @param link without it the usual one, to be changed */
  addBoxedLinkContent(page: ContentPage, canvas: Canvas, cellIndex: number, text?: string, link?: string, box: NewBox = {}): void {
    this.addBoxedContent('BoxedLinkContent', createBoxedLink(box.location, text, link), page, canvas, cellIndex, box);
  }

  /** Puts a box onto the picture of the area, without which it is neither drawn nor saved. */
  private addBoxedContent<Type extends BoxType>(
    type: Type,
    record: ContentRequests[Type],
    page: ContentPage,
    canvas: Canvas,
    cellIndex: number,
    { location, panelSettings, style }: NewBox,
    file?: File | StoredFile,
  ): EditorContent {
    if (style) record.style = style;
    const cell = page.layout.cells[cellIndex];
    const others = cell.mainPicture?.childrenContents.map((other) => other.content.location) ?? [];
    // A photo has no size yet.
    if (!location && record.location.width > 0) record.location = locationOfNewBox(record.location, others);
    const box = addContent(page, cellIndex, type, record, { parentContent: cell.mainPicture }) as EditorContent<BoxType>;
    if (file) cell.setFile(box, file);
    if (canvas) {
      // Its picture may still be on its way: until then the screen calls nothing selected, since keys reach nothing.
      this.editorSelectionService.resetSelectedContents();
      this.konvaService.addSelectedBox(canvas, box, page, panelSettings);
    }
    return box as EditorContent;
  }

  /** In percent of the picture. As long as that isn't there the box takes the shape that fits most pictures. */
  private videoBoxSize(page: ContentPage, cellIndex: number, video?: VideoSize): BoxSize {
    const aspectRatio = video?.aspectRatio || usualVideoRatio;
    const picture = page.layout.cells[cellIndex].mainPicture?.konvaNode;
    if (!picture?.width() || !picture.height()) return { width: (20 * aspectRatio) / usualVideoRatio, height: 20 };
    return this.konvaScalingService.calculateBoxedVideoScaling(page, { width: 0, height: 0, aspectRatio }, cellIndex);
  }

  private fromFile<Type extends MainType>(type: Type, create: (reference: string) => ContentRequests[Type]) {
    return (file: File | StoredFile, page: ContentPage, canvas: Canvas, cellIndex: number): void =>
      void this.add(type, create(this.localFiles.referenceTo(file)), page, canvas, cellIndex, file);
  }
}
