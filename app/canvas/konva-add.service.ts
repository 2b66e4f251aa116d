/*
 * Turns each kind of page content into Konva nodes and hooks them up to events and fitting. Main
 * contents (pictures, texts, thumbnails, framed icons) go through `keepInArea` into the static
 * contents of their area; interactive boxes go through `addBox` into its dynamic contents. A box
 * needs the node of its parent content, so the parent has to be added first. Images arrive later
 * than their nodes: main pictures join the canvas only once they have one. The drawing state
 * passed in supplies the stage, the areas and the next error colour, and `showAs` ties each
 * content to its node.
 */
import { Injectable, inject } from '@angular/core';
import type Konva from 'konva';
import { type Observable, switchMap } from 'rxjs';
import { BoxedContentStyleResolver } from '../core/resources/boxed-contents/boxed-content-style-resolver';
import { SurveyService } from '../core/resources/surveys/survey.service';
import type { PanelSettings } from '../model/board/panel-settings';
import { areaColor } from '../model/boxed-contents/area-palette';
import type { BoxedContentStyle } from '../model/boxed-contents/boxed-content-style';
import type { CanvasArea, CanvasEditorState } from '../model/canvas/canvas-editor-state';
import type { ContentPage } from '../model/editor/content-page';
import type { BoxType, WithThumbnail } from '../model/editor/content-requests';
import type { EditorContent, ScalingConfig } from '../model/editor/editor-content';
import type { PictureContentRecord } from '../model/mappers/records/media.record';
import { ScalingMode } from '../model/options/scaling-mode';
import type { Size } from '../model/size';
import { type BoxParts, layOver, rectangleOf } from './boxes/box-parts';
import { frameLook, speakerLook } from './boxes/frame-look';
import { getInteractiveBoxOrder } from './boxes/order-label';
import { stackByOrder } from './boxes/lifted-boxes';
import { CanvasPictures } from './canvas-pictures.service';
import type { Rectangle } from './geometry/areas';
import { fitIcon } from './geometry/content-fitting';
import { KonvaEventService } from './konva-event.service';
import { KonvaFactory } from './konva-factory';
import { KonvaScalingService } from './konva-scaling.service';
import { follow } from './shape-life';
import { TextContentService } from './text-content.service';

/**
 * Kinds drawn as a thumbnail. `thumbnailOf` has to know where each of them keeps it, so look there
 * when adding one.
 */
type TaskType =
  | 'MultipleChoiceContent'
  | 'OrderingTaskContent'
  | 'CategoryAssignmentTaskContent'
  | 'SpotTheErrorsTaskContent'
  | 'LabelingTaskContent'
  | 'OpenEndedQuestionTaskContent';

/** Thumbnails take all the room that their content has. */
const wholePlace = { style: { scaleType: ScalingMode.RelativeSize, size: 100 } };

/** Draws the contents of a page, each kind in its way. */
@Injectable({ providedIn: 'root' })
export class KonvaAddService {
  private readonly konvaFactory = inject(KonvaFactory);
  private readonly konvaEventService = inject(KonvaEventService);
  private readonly konvaScalingService = inject(KonvaScalingService);
  private readonly textContentService = inject(TextContentService);
  private readonly boxedContentStyleResolver = inject(BoxedContentStyleResolver);
  private readonly surveyService = inject(SurveyService);
  private readonly pictures = inject(CanvasPictures);

  addPictureContent(state: CanvasEditorState, content: EditorContent<'PictureContent'>): void {
    // The record is read through a function at each fitting, so a style replaced on the content
    // counts the next time.
    this.addPicture(state, content, this.pictures.picture(content.content.file), () => content.content);
  }

  addTextContent(state: CanvasEditorState, content: EditorContent<'TextContent'>): void {
    const { text, style } = content.content;
    const look = this.textContentService.lookOf(style);
    const shape = this.konvaFactory.createText({ id: content.id, name: 'content', text, align: 'center', ...look });
    // No picture is passed on, so a text can be placed as soon as its area is known.
    this.keepInArea(state, content, shape, (area, config) => this.konvaScalingService.scaleTextContent(area, shape, config));
  }

  /** For what can't be shown on the canvas. */
  addContentWithIcon(state: CanvasEditorState, content: EditorContent, iconPath: string): void {
    // Doesn't listen, so that clicks reach the frame behind it.
    const icon = this.konvaFactory.createImage({ image: undefined, listening: false });
    // The cast holds because `keepInArea` skips the fitting while the icon has no image.
    const arrange = (frame: Rectangle) => layOver(icon, fitIcon(icon.image() as HTMLImageElement, frame));
    // The icon is given twice: as the thing in the frame, and as the picture that must be there
    // before the group is shown.
    const refit = this.addFrame(state, content, icon, arrange, icon);
    this.pictures.show(icon, this.pictures.icon(iconPath), refit);
  }

  /** The text can be changed: it is the only one in the group. */
  addContentWithText(state: CanvasEditorState, content: EditorContent, text: string): void {
    const shape = this.konvaFactory.createText({ text, align: 'center', fontSize: 20 });
    // The text gets the lower half of the frame. Its place is relative to the group, so it moves
    // along with it.
    this.addFrame(state, content, shape, ({ width, height }) => shape.setAttrs({ y: height / 2, width, height: height / 2 }));
  }

  addTaskContent(state: CanvasEditorState, content: EditorContent<TaskType>): void {
    this.addPicture(state, content, this.thumbnailOf(content), () => wholePlace);
  }

  addSurveyContent(state: CanvasEditorState, content: EditorContent<'SurveyContent'>): void {
    const thumbnail$ = this.surveyService.getSurvey(content.content.surveyId).pipe(
      switchMap(({ questions: [first] }) => {
        // A survey without questions, or whose first question has no thumbnail, shows the poll
        // icon instead.
        const thumbnail = first?.content.thumbnailUrl;
        return thumbnail ? this.pictures.picture(thumbnail) : this.pictures.icon('assets/icons/poll.svg');
      }),
    );
    this.addPicture(state, content, thumbnail$, () => wholePlace);
  }

  addBoxedAudioContent(state: CanvasEditorState, content: EditorContent<'BoxedAudioContent'>, settings?: PanelSettings): void {
    // The loudspeaker takes its look from the box's normal style, resolved with the panel's
    // settings; the icon in the middle gets no such look.
    const speakerIcon = this.createIcon('volume_up', speakerLook(this.styleOf(content, settings).normal));
    this.addBox(state, content, this.lookOf(content, settings), { icon: this.createIcon('boxed_audio'), speakerIcon });
  }

  /** Drawn once its picture is there: a new box is as large as that. */
  addBoxedPictureContent(
    state: CanvasEditorState,
    content: EditorContent<'BoxedPictureContent'>,
    settings?: PanelSettings,
    drawn: () => void = () => undefined,
  ): void {
    const { pictureContent } = content.content;
    // Without a picture record there is no file to load, so nothing is drawn and `drawn` isn't
    // called.
    if (!pictureContent) return;
    const icon = this.konvaFactory.createImage({ image: undefined, listening: false });
    // Until the picture is there, the icon belongs to no group, and destroying the stage wouldn't
    // reach it. This ends it together with the canvas.
    follow(icon, state.stage, 'destroy', () => icon.destroy());
    this.pictures.show(icon, this.pictures.picture(pictureContent.file), () => {
      // The parent may have lost its node during loading. `addBox` then returns nothing, and the
      // caller isn't told that a box was drawn.
      if (this.addBox(state, content, this.lookOf(content, settings), { icon })) drawn();
    });
  }

  /** Also for videos of other sites. */
  addBoxedVideoContent(
    state: CanvasEditorState,
    content: EditorContent<'BoxedVideoContent' | 'BoxedWebVideoContent'>,
    settings?: PanelSettings,
  ): void {
    this.addBox(state, content, this.lookOf(content, settings), { icon: this.createIcon('boxed_video') });
  }

  addCheckboxContent(
    state: CanvasEditorState,
    content: EditorContent<'CheckboxContent'>,
    page: ContentPage,
    settings?: PanelSettings,
  ): void {
    const { caption } = content.content;
    // Made even without a caption, with a fallback font and colour, so a checkbox has its text
    // node as the third part of its group.
    const text = this.konvaFactory.createText({
      id: content.id,
      name: 'content',
      text: caption?.text ?? '',
      fontFamily: caption?.style.fontFamily ?? 'Arial, sans-serif',
      fill: caption?.style.color ?? 'black',
      align: 'center',
    });
    const group = this.addBox(state, content, this.lookOf(content, settings), { icon: this.createIcon('check_konva'), text });
    // The copy is drawn by this same method with the same page and settings, so it can be cloned
    // in turn. A box that wasn't drawn gets no such events.
    if (group)
      this.konvaEventService.addClonableEvents(content, page, group, (copy) => this.addCheckboxContent(state, copy, page, settings));
  }

  addInputboxContent(
    state: CanvasEditorState,
    content: EditorContent<'InputboxContent'>,
    page: ContentPage,
    settings?: PanelSettings,
  ): void {
    const group = this.addBox(state, content, this.lookOf(content, settings), { icon: this.createIcon('edit_square_konva') });
    // As with checkboxes, a copy goes through the whole method again and so gets its own events.
    if (group)
      this.konvaEventService.addClonableEvents(content, page, group, (copy) => this.addInputboxContent(state, copy, page, settings));
  }

  addBoxedLinkContent(state: CanvasEditorState, content: EditorContent<'BoxedLinkContent'>, settings?: PanelSettings): void {
    this.addBox(state, content, this.lookOf(content, settings), { icon: this.createIcon('link') });
  }

  /** Each error of a picture has a colour of its own. */
  addSpotTheErrorsErrorbox(state: CanvasEditorState, content: EditorContent<'BoxedAudioContent'>): void {
    // This look is fixed: neither the content's own style nor the panel's settings are asked.
    const frame = { stroke: 'red', strokeWidth: 3, fill: areaColor(state.colorIndex), borderRadius: 0 };
    // The index moves on only when a box was really drawn; otherwise a colour would be skipped. It
    // lives in the state, so successive calls with the same state continue the sequence.
    if (this.addBox(state, content, frame, { icon: this.createIcon('dangerous') })) state.colorIndex++;
  }

  /**
   * Shared by pictures and thumbnails. The shape exists and has its events at once, but stays off
   * the canvas until its image has arrived.
   */
  private addPicture(
    state: CanvasEditorState,
    content: EditorContent,
    picture$: Observable<HTMLImageElement>,
    recordOf: () => Pick<PictureContentRecord, 'style'>,
  ): void {
    const shape = this.konvaFactory.createImage({ image: undefined, id: content.id, name: 'content', sceneFunc: drawShownPart });
    // A resized picture changes the ground on which its boxes are placed, so they are fitted anew
    // when the transformation ends.
    shape.on('transformend', () => this.konvaEventService.refitBoxes(content));
    const fit = (area: Size, config: ScalingConfig) => this.konvaScalingService.scalePictureContent(area, shape, recordOf(), config);
    // Has to come before the loading starts, because the function it returns is what places the
    // shape once the image is there.
    const refit = this.keepInArea(state, content, shape, fit, shape);
    this.pictures.show(shape, picture$, refit);
  }

  /**
   * A thumbnail held as a file object goes before one with an address, and a general task icon
   * stands in when there is neither.
   */
  private thumbnailOf({ type, content }: EditorContent<TaskType>): Observable<HTMLImageElement> {
    // Open-ended questions keep the thumbnail in the answer of their first question, the other
    // tasks in the content itself. A missing question or answer becomes an empty object and so
    // leads to the icon.
    const shown: WithThumbnail & { thumbnailUrl?: string | null } =
      (type === 'OpenEndedQuestionTaskContent' ? content.questions[0]?.answer : content) ?? {};
    if (shown.thumbnailObject) return this.pictures.file(shown.thumbnailObject);
    return shown.thumbnailUrl ? this.pictures.picture(shown.thumbnailUrl) : this.pictures.icon('assets/icons/task_alt.svg');
  }

  /**
   * What stands for a content that isn't a picture or a text by itself. It can be selected, but stays as it is.
   * @param arrange what lies in the frame, whenever that has another size
   */
  private addFrame(
    state: CanvasEditorState,
    content: EditorContent,
    inside: Konva.Shape,
    arrange: (frame: Rectangle) => void,
    picture?: Konva.Image,
  ): () => void {
    // The group carries the content's id, while the frame in it carries the name "content".
    const group = this.konvaFactory.createGroup({ id: content.id });
    const frame = this.konvaFactory.createRect({ name: 'content', width: 100, height: 100, stroke: 'black' });
    group.add(frame, inside);
    // Runs during the transformation, not just at its end, so the group is held to its form while
    // somebody pulls at it.
    group.on('transform', () => this.konvaScalingService.preventGroupTransform(group));
    const fit = (area: Size, config: ScalingConfig) => {
      // The frame must have its new size first: the next line reads it to arrange what lies
      // inside.
      this.konvaScalingService.scaleStaticContent(area, frame, config, true);
      arrange(rectangleOf(frame));
    };
    return this.keepInArea(state, content, group, fit, picture);
  }

  /**
   * A content stands in its area once it has a place and a picture, and is fitted whenever one of them changes: after the main
   * content of its kind has been removed, the next one takes that place.
   * @param picture without which there is nothing to be seen
   */
  private keepInArea(
    state: CanvasEditorState,
    content: EditorContent,
    shape: Konva.Shape | Konva.Group,
    fit: (area: Size, config: ScalingConfig) => void,
    picture?: Konva.Image,
  ): () => void {
    // The content gets its node right away, even while the picture is still loading. Boxes whose
    // parent this is can therefore be added without waiting.
    this.showAs(shape, content, state);
    this.konvaEventService.addSelectableEvents(content, state, shape);
    return this.konvaEventService.keepFitted(content, state, shape, (area, config) => {
      // Leaves the shape out of the canvas for now. The returned function has to be called again
      // when the image is there.
      if (picture && !picture.image()) return;
      // Later fittings find a parent and only change size and place, so the shape isn't added or
      // restacked again.
      if (!shape.getParent()) {
        // Adding comes before the move to the bottom, which needs a parent. A content that isn't a
        // text then lies below all that was there before.
        areaOf(state, content).staticContents.add(shape);
        // Texts lie above all others.
        if (content.type !== 'TextContent') shape.moveToBottom();
      }
      fit(area, config);
    });
  }

  private styleOf({ content }: EditorContent<BoxType>, settings: PanelSettings | undefined): BoxedContentStyle {
    // Both the content's own style and the panel's are handed over; how they combine is decided in
    // the resolver alone.
    return this.boxedContentStyleResolver.resolve(content.style, settings?.boxedContentStyle);
  }

  private lookOf(content: EditorContent<BoxType>, settings: PanelSettings | undefined): Konva.ShapeConfig {
    const { normal, borderRadius } = this.styleOf(content, settings);
    // The radius belongs to the whole style rather than to its normal state, so it is added
    // separately.
    return { ...frameLook(normal), borderRadius };
  }

  /** Whoever changes a box later finds its parts by their order: frame, icon, then the loudspeaker or the caption. */
  private addBox(
    state: CanvasEditorState,
    content: EditorContent<BoxType>,
    look: Konva.ShapeConfig,
    { icon, speakerIcon, text }: Pick<BoxParts, 'icon' | 'speakerIcon' | 'text'>,
  ): Konva.Group | undefined {
    // A box lies on the node of its parent. Without one nothing is created, and callers must check
    // the result before they add events or count the box.
    if (!content.parentContent?.konvaNode) return undefined;
    const { id } = content;
    // The order is kept as an attribute of the group, so the group must have it before it is
    // stacked below.
    const group = this.konvaFactory.createGroup({ id, order: getInteractiveBoxOrder(content) });
    // The border keeps its width while the box is scaled. The look is spread last, so it would win
    // over the settings before it.
    const box = this.konvaFactory.createRect({ id, name: 'content', draggable: true, strokeScaleEnabled: false, ...look });
    // Frame and icon come first, then the optional parts. Changing this sequence breaks code that
    // picks the parts by their index.
    group.add(box, icon);
    if (speakerIcon) group.add(speakerIcon);
    if (text) group.add(text);
    // Boxes go into the dynamic contents, apart from the pictures and texts that `keepInArea` puts
    // into the static ones.
    stackByOrder(areaOf(state, content).dynamicContents, group);
    // The content's node is the whole group, not the frame, although both have the same id.
    this.showAs(group, content, state);
    // Comes last, when the group is complete and in its layer and the content knows its node.
    this.konvaEventService.addBoxedContentEvents({ content, box, icon, speakerIcon, text }, state);
    return group;
  }

  private createIcon(name: string, look: Konva.ShapeConfig = {}): Konva.Image {
    const icon = this.konvaFactory.createImage({ image: undefined, listening: false, ...look });
    // The icon is returned before its image has arrived. No refit is passed along, unlike for main
    // contents, so a box is on the canvas even while its icon is still empty.
    this.pictures.show(icon, this.pictures.icon(`assets/icons/${name}.svg`));
    return icon;
  }

  /** A content knows its shape as long as there is one; a shape ends with its canvas, also when it is still being loaded. */
  private showAs(shape: Konva.Node, content: EditorContent, { stage }: CanvasEditorState): void {
    content.konvaNode = shape;
    shape.on('destroy', () => {
      // A content that was drawn again already has a newer node. When the old one is destroyed
      // afterwards, this check keeps the newer one from being forgotten.
      if (content.konvaNode === shape) content.konvaNode = undefined;
    });
    // A shape without a parent isn't destroyed along with the stage's children, so it has to
    // follow the stage by itself.
    follow(shape, stage, 'destroy', () => shape.destroy());
  }
}

/**
 * The cell index has to match an entry of the state's areas, since callers use the result without
 * checking it.
 */
function areaOf({ areas }: CanvasEditorState, { cellIndex }: EditorContent): CanvasArea {
  return areas[cellIndex];
}

/**
 * Replaces the usual drawing of a picture, so that only its `shownPart` is painted, as when
 * covering an area makes it larger than its place. Without that attribute the whole picture
 * appears.
 */
function drawShownPart(context: Konva.Context, picture: Konva.Shape): void {
  const part = picture.getAttr('shownPart') as Rectangle | undefined;
  if (part) {
    // The rectangle is in the picture's own coordinates, because Konva has applied the node's
    // transformation by now. Konva also saves and restores the context around this function, so
    // the clip doesn't reach other shapes.
    context.beginPath();
    context.rect(part.x, part.y, part.width, part.height);
    context.clip();
  }
  // A custom `sceneFunc` takes the place of Konva's own, so the image is painted only through this
  // call. It must follow the clip. The method is internal to Konva; check it when the library is
  // updated.
  (picture as Konva.Image)._sceneFunc(context);
}
