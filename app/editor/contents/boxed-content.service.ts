import { Injectable, inject } from '@angular/core';
import type Konva from 'konva';
import { BehaviorSubject, type Observable, catchError, defaultIfEmpty, defer, finalize, forkJoin, map, of, tap } from 'rxjs';
import { frameLook, speakerLook } from '../../canvas/boxes/frame-look';
import { KonvaEventService } from '../../canvas/konva-event.service';
import { KonvaScalingService } from '../../canvas/konva-scaling.service';
import { TtsLimitReachedError, TtsService } from '../../core/media/sound/tts.service';
import { BoxedContentStyleResolver } from '../../core/resources/boxed-contents/boxed-content-style-resolver';
import { BoxedContentStyleService } from '../../core/resources/boxed-contents/boxed-content-style.service';
import type { PanelSettings } from '../../model/board/panel-settings';
import type { CanvasEditorState } from '../../model/canvas/canvas-editor-state';
import type { ContentPage } from '../../model/editor/content-page';
import type { EditorContent } from '../../model/editor/editor-content';
import type { BoxedContentStyleRecord } from '../../model/mappers/records/boxed-content.record';
import { type PageRecognitionData, type PdfText, createPercentilePosition } from '../pdf/page-recognition';
import { boxesInOrder, isOrderedBox, nextOrder, numberBoxes } from '../properties/play-order';
import { KonvaDataService } from './konva-data.service';

const STORAGE_KEY = 'defaultBoxedContentStyle';
/** Units of the page between a text and the frame of its box. */
const TEXT_MARGIN = 2;

type Media = EditorContent<'BoxedAudioContent' | 'BoxedVideoContent' | 'BoxedPictureContent'>;
type Framed = Media | EditorContent<'CheckboxContent' | 'InputboxContent'>;

/** How the boxes on recognised pages are made. */
export interface RecognisedBoxSettings {
  enableTextBoxes: boolean;
  enableInputBoxes: boolean;
  enableCheckboxBoxes: boolean;
  settings: { speed: number; selectedVoice: string };
  /** Without it the panel's frame. */
  boxedContentStyle?: BoxedContentStyleRecord | null;
}

/** A page whose picture shows a page of a PDF document. */
export interface RecognisedPage {
  page: ContentPage;
  /** The area with the picture; the first one when absent. */
  cellIndex?: number;
  recognition: PageRecognitionData;
}

/** The frames of the boxes on pictures, and boxes for what was found on the pages of PDF documents. */
@Injectable({ providedIn: 'root' })
export class BoxedContentService {
  private readonly styleResolver = inject(BoxedContentStyleResolver);
  private readonly styleService = inject(BoxedContentStyleService);
  private readonly konvaScalingService = inject(KonvaScalingService);
  private readonly konvaEventService = inject(KonvaEventService);
  private readonly konvaDataService = inject(KonvaDataService);
  private readonly ttsService = inject(TtsService);
  private readonly progress = new BehaviorSubject({ finished: 0, total: 0 });

  /** Of the texts that are being spoken; a total of 0 when there are none. */
  readonly textToSpeechProgress$ = this.progress.asObservable();

  /** Draws the frame of a box anew. Without a frame of its own it has the panel's, or the system's. */
  updateBoxDesign(content: EditorContent, isActive = false, panelSettings?: PanelSettings): void {
    if (!isFramed(content) || !content.konvaNode) return;
    const [frame, , loudspeaker] = (content.konvaNode as Konva.Group).getChildren() as [Konva.Rect, Konva.Shape, Konva.Shape?];
    const style = this.styleResolver.resolve(content.content.style, panelSettings?.boxedContentStyle);
    const state = isActive ? style.active : style.normal;
    frame.setAttrs(frameLook(state));
    this.konvaScalingService.setBoxBorderRadius(frame, style.borderRadius);
    if (content.type === 'BoxedAudioContent') loudspeaker?.setAttrs(speakerLook(state));
    this.konvaEventService.refitBox(content);
  }

  /** Each box gets a style of its own, to be changed later without the others. */
  setBoxedContentStyleForContentPage(style: BoxedContentStyleRecord, { layout }: ContentPage): void {
    for (const content of layout.cells.flatMap(({ contents }) => contents)) if (isMedia(content)) this.setStyle(content, style);
  }

  setBoxedContentStyleForMultipleContentPages(style: BoxedContentStyleRecord, pages: readonly ContentPage[]): void {
    for (const page of pages) this.setBoxedContentStyleForContentPage(style, page);
  }

  /** For this machine. */
  setDefaultBoxedContentStyle(style: BoxedContentStyleRecord): void {
    localStorage.setItem(STORAGE_KEY, JSON.stringify(style));
  }

  applyDefaultBoxedContentStyle(content: EditorContent): void {
    const style = storedStyle();
    if (style && isFramed(content)) this.setStyle(content, style);
  }

  cloneBoxedContentStyle(style: BoxedContentStyleRecord | null | undefined): BoxedContentStyleRecord | undefined {
    return style ? this.styleService.clonePutBoxedContentStyleRequest(style) : undefined;
  }

  /**
   * Puts boxes where something was found on PDF pages: texts are spoken, fields can be ticked or filled in. Answers when all
   * texts have been spoken. Fails after that when some couldn't be: their boxes are missing.
   * @param canvasOf the canvas on which a page is shown, if it is
   */
  addBoxesToKonva(
    pages: readonly RecognisedPage[],
    boxes: RecognisedBoxSettings,
    canvasOf: (page: ContentPage) => CanvasEditorState | undefined,
    panelSettings?: PanelSettings,
  ): Observable<void> {
    return defer(() => {
      const texts = boxes.enableTextBoxes ? pages.flatMap(textsInOrder) : [];
      for (const page of pages) this.addFields(page, boxes, canvasOf(page.page), panelSettings);

      const spoken = texts.filter(({ text }) => this.ttsService.isValidText(text));
      const progress = { finished: texts.length - spoken.length, total: texts.length };
      this.progress.next({ ...progress });
      let failure: { cause: unknown } | undefined;
      const added: EditorContent[] = [];
      const speeches = spoken.map((found, index) =>
        this.speak(found, boxes).pipe(
          tap((speech) => {
            const { page, cellIndex, location, order } = found;
            const { file, transcriptionData } = speech;
            const style = this.cloneBoxedContentStyle(boxes.boxedContentStyle);
            const box = { transcriptionData, panelSettings, location, order, style };
            if (file.size) {
              added[index] = this.konvaDataService.addFileAsBoxedContent(file, page, canvasOf(page), cellIndex, 'BoxedAudioContent', box);
            }
            progress.finished++;
            this.progress.next({ ...progress });
          }),
          catchError((error: unknown) => {
            if (error instanceof TtsLimitReachedError) throw error; // the others would fail, too
            failure ??= { cause: error };
            return of(undefined);
          }),
        ),
      );
      return forkJoin(speeches).pipe(
        defaultIfEmpty([]),
        map(() => {
          if (failure) throw failure.cause;
        }),
        finalize(() => {
          for (const { page } of pages) this.playInOrder(page, added);
          this.progress.next({ finished: 0, total: 0 });
        }),
      );
    });
  }

  /** Whoever was at work meanwhile has had those numbered that were there: a late one would be played in the wrong place. */
  private playInOrder(page: ContentPage, wanted: readonly EditorContent[]): void {
    const present = boxesInOrder(page);
    const boxes = wanted.filter(isOrderedBox).filter((box) => present.includes(box));
    const places = new Set(boxes);
    const inOrder = present.map((box) => (places.has(box) ? boxes.shift()! : box));
    if (inOrder.every((box, index) => box === present[index])) return;
    numberBoxes(inOrder);
    this.konvaEventService.updateOrder(inOrder);
  }

  private addFields(
    { page, cellIndex = 0, recognition }: RecognisedPage,
    { enableInputBoxes, enableCheckboxBoxes, boxedContentStyle }: RecognisedBoxSettings,
    canvas: CanvasEditorState | undefined,
    panelSettings?: PanelSettings,
  ): void {
    const { inputBoxes, checkBoxBoxes, pageWidth, pageHeight } = recognition;
    const boxAt = (place: (typeof inputBoxes)[number]) => ({
      panelSettings,
      location: createPercentilePosition(place, pageWidth, pageHeight),
      style: this.cloneBoxedContentStyle(boxedContentStyle),
    });
    if (enableInputBoxes) {
      for (const place of inputBoxes) this.konvaDataService.addInputboxContent(page, canvas, cellIndex, boxAt(place), '');
    }
    if (enableCheckboxBoxes) {
      for (const place of checkBoxBoxes) this.konvaDataService.addCheckboxContent(page, canvas, cellIndex, boxAt(place));
    }
  }

  private speak({ text }: PdfText, { settings }: RecognisedBoxSettings) {
    const transcriptionData = { text, speed: settings.speed, voice: settings.selectedVoice };
    return this.ttsService.createTTSAudio(transcriptionData).pipe(
      map((speech) => ({
        transcriptionData,
        file: new File([speech], this.ttsService.getFileName(text), { type: 'audio/mpeg' }),
      })),
    );
  }

  private setStyle(box: Framed, style: BoxedContentStyleRecord): void {
    box.content.style = this.cloneBoxedContentStyle(style);
    this.updateBoxDesign(box);
  }
}

function isMedia(content: EditorContent): content is Media {
  return ['BoxedAudioContent', 'BoxedVideoContent', 'BoxedPictureContent'].includes(content.type);
}

function isFramed(content: EditorContent): content is Framed {
  return isMedia(content) || content.type === 'CheckboxContent' || content.type === 'InputboxContent';
}

/** Each text with its place in the order of playing, which follows that on the page however soon it is spoken. */
function textsInOrder({ page, cellIndex = 0, recognition }: RecognisedPage) {
  const { boxes, pageWidth, pageHeight } = recognition;
  const first = nextOrder(page, cellIndex);
  return boxes.map((box, index) => ({
    ...box,
    page,
    cellIndex,
    order: first + index,
    location: createPercentilePosition(box, pageWidth, pageHeight, TEXT_MARGIN),
  }));
}

/** Nothing, too, when what is stored can't be read. */
function storedStyle(): BoxedContentStyleRecord | undefined {
  try {
    return (JSON.parse(localStorage.getItem(STORAGE_KEY) ?? 'null') as BoxedContentStyleRecord | null) ?? undefined;
  } catch {
    return undefined;
  }
}
