/*
 * Draws covers over a picture on a Konva stage and exports both as one PNG. Each cover is a shape
 * on the layer; those with an effect are also registered with a clipping group, which draws the
 * pixelated or blurred picture. Init has to come first, as adding shapes, converting boxes and
 * exporting throw without a canvas. Changes of size or strength go through a queue of effect
 * refreshes, while selection and transformations are published as observables for the components
 * around the canvas. Reset ends all of this and may be followed by another init.
 */
import { Injectable, NgZone, type OnDestroy, inject } from '@angular/core';
import type Konva from 'konva';
import { BehaviorSubject, type Subscription, Subject, debounceTime, skip } from 'rxjs';
import { KonvaFactory } from '../../../canvas/konva-factory';
import { showFailure } from '../../../core/dialogs/toast/request-failure';
import { ToastService } from '../../../core/dialogs/toast/toast.service';
import type { Area } from '../../../core/media/pictures/crop-area';
import type { Size } from '../../../model/size';
import { type CensorShape, CensorSettingsService, type CensorType } from './censor-settings.service';
import { ClippingGroup } from './clipping-group';
import { blockSize, blurRadius } from './effect-strength';
import { blur, pixelate, toPngBlob } from './effects';
import { type Cover, type Outline, ellipseIn, outlineOf } from './shape-outline';

/** What covers the picture by an effect. Black boxes need none. */
export type ClippingGroupName = 'pixelization' | 'blur';

/**
 * Both are missing when nothing is selected; a black box has a shape but no clipping group.
 */
export interface ShapeSelection {
  shape?: Cover;
  clippingGroup?: ClippingGroupName;
}

/**
 * Made and dropped as a whole, so one check for the canvas answers for all its parts.
 */
interface CensorCanvas {
  stage: Konva.Stage;
  layer: Konva.Layer;
  transformer: Konva.Transformer;
  clippingGroups: Record<ClippingGroupName, ClippingGroup>;
}

const clippingGroupOf: Record<CensorType['value'], ClippingGroupName | undefined> = {
  black_box: undefined,
  pixelize: 'pixelization',
  blur: 'blur',
};

/** Name of the shapes among all that is drawn. */
const COVER = 'cover';
/**
 * Factor for each wheel event. Zooming out divides by it, so a step in and a step out cancel each
 * other.
 */
const ZOOM_STEP = 1.05;
/** Edge length of a new shape (pixels). */
const NEW_SHAPE = 50;
/** Milliseconds without a further change until the effects follow their strength. */
const STRENGTH_PAUSE = 200;
/** Pixels of the stored picture for each of the canvas, which shows it smaller than it is. */
const EXPORT_RATIO = 4;

/** The canvas on which parts of a picture are covered. */
@Injectable()
export class ImageEditorService implements OnDestroy {
  private readonly konvaFactory = inject(KonvaFactory);
  private readonly censorSettings = inject(CensorSettingsService);
  private readonly toastService = inject(ToastService);
  private readonly zone = inject(NgZone);

  /**
   * Also tells pending work whether it is still wanted: whoever has waited compares the canvas it
   * began with to this one.
   */
  private canvas?: CensorCanvas;
  private following?: Subscription;
  /**
   * End of the queue of refreshes; the next one is attached to it.
   */
  private refreshing = Promise.resolve();

  private readonly selection = new BehaviorSubject<ShapeSelection>({});
  readonly selectedShape$ = this.selection.asObservable();
  private readonly transformations = new Subject<void>();
  /** Something was moved, resized, turned or zoomed. */
  readonly transform$ = this.transformations.asObservable();

  get currentStage(): Konva.Stage | undefined {
    return this.canvas?.stage;
  }

  get hasShapes(): boolean {
    return !!this.canvas?.layer.findOne(`.${COVER}`);
  }

  ngOnDestroy(): void {
    this.reset();
  }

  /** Ready when the effects are drawn: nothing can be covered before. */
  async init(container: HTMLDivElement, pictureElement: HTMLImageElement): Promise<void> {
    // A second init would otherwise leave the earlier stage and its subscription behind.
    this.reset();
    // The size as shown at this moment becomes the canvas's system of coordinates. Later changes
    // of the window only scale it, see fit.
    const size = { width: pictureElement.width, height: pictureElement.height };
    // Pointers move all the time, which is nothing to the rest of the screen.
    const canvas = this.zone.runOutsideAngular(() => this.createCanvas(container, pictureElement, size));
    this.canvas = canvas;
    await this.refreshEffects();
    // Reset or another init came in between. Subscribing now would make this canvas's subscription
    // replace or outlive the valid one.
    if (this.canvas !== canvas) return;
    // The first value is the current strength, with which the effects have just been drawn, so it
    // is skipped.
    this.following = this.censorSettings.strength$.pipe(skip(1), debounceTime(STRENGTH_PAUSE)).subscribe(() => this.followChanges());
  }

  /** Everything is drawn as before, and shown as wide as the picture is now (pixels). */
  fit(width: number): void {
    const { stage } = this.canvas ?? {};
    if (!stage) return;
    // Only CSS scales the canvas: one of 800 pixels shown at 400 gets 0.5, and the coordinates of
    // the covers stay valid.
    stage.container().style.scale = String(width / stage.width());
    this.transformations.next();
  }

  /** @param box where it belongs; the middle of the picture without one */
  addShape(shape: CensorShape['value'], kind: CensorType['value'], box?: Area): void {
    const { stage } = this.initialised();
    // On a stage of 800 by 600 this gives 375, 275, so that the new shape's centre is the
    // picture's.
    const [x, y] = [(stage.width() - NEW_SHAPE) / 2, (stage.height() - NEW_SHAPE) / 2];
    const outline = { ...(box ?? { x, y, width: NEW_SHAPE, height: NEW_SHAPE }), rotation: 0 };
    // Without any colour only its edge could be touched.
    this.addCover(shape, outline, kind === 'black_box' ? 'black' : 'transparent', clippingGroupOf[kind]);
  }

  removeSelectedShapes(): void {
    if (!this.canvas) return;
    const { transformer } = this.canvas;
    const selected = transformer.nodes() as Cover[];
    if (!selected.length) return;
    // The handles let go and the selection is emptied before the shapes are destroyed, so nobody
    // keeps hold of a destroyed one.
    this.select();
    selected.forEach((cover) => this.remove(cover));
  }

  convertToEllipse(rect: Konva.Rect, group?: ClippingGroupName): void {
    this.convert(rect, 'ellipse', group);
  }

  convertToRectangle(ellipse: Konva.Ellipse, group?: ClippingGroupName): void {
    this.convert(ellipse, 'rect', group);
  }

  /** From fractions of the picture to pixels of the canvas. */
  convertToAbsoluteBox({ x, y, width, height }: Area): Area {
    const { stage } = this.initialised();
    return { x: x * stage.width(), y: y * stage.height(), width: width * stage.width(), height: height * stage.height() };
  }

  /** The picture with everything that covers it. It fails rather than leave a part uncovered. */
  async export(fileName: string): Promise<File> {
    if (!this.canvas) throw new Error('Data is not initialized');
    // Waits for refreshes that are still queued and draws once more. If an effect fails, the error
    // ends the export here and no file is made.
    await this.refreshEffects();
    const { stage, layer, clippingGroups } = this.canvas;
    // Takes the handles away, which would otherwise be drawn into the file.
    this.select();
    // The layer is drawn as the stage shows it, so a zoomed or shifted stage would store only a
    // section.
    this.resetZoom();
    // Covers with an effect have their black edge just for editing; black boxes aren't in these
    // groups and keep theirs.
    const outlined = Object.values(clippingGroups).flatMap(({ covers }) => [...covers]);
    outlined.forEach((cover) => cover.strokeEnabled(false));
    // What is covered beyond the edge doesn't make the picture larger.
    const drawing = layer.toCanvas({ x: 0, y: 0, ...stage.size(), pixelRatio: EXPORT_RATIO });
    // Editing can go on after the export, so the edges come back before the PNG is encoded.
    outlined.forEach((cover) => cover.strokeEnabled(true));
    // Only the last extension is replaced: "a.b.jpg" becomes "a.b.png", and "a" becomes "a.png".
    return new File([await toPngBlob(drawing)], `${fileName.replace(/\.[^.]*$/, '')}.png`, { type: 'image/png' });
  }

  resetZoom(): void {
    this.canvas?.stage.scale({ x: 1, y: 1 }).position({ x: 0, y: 0 });
    this.transformations.next();
  }

  /**
   * Also works without a canvas. The empty selection comes last, so that the components drop a
   * shape that went with the stage.
   */
  reset(): void {
    this.following?.unsubscribe();
    this.canvas?.stage.destroy();
    this.canvas = undefined;
    this.selection.next({});
  }

  private initialised(): CensorCanvas {
    if (!this.canvas) throw new Error('Service uninitialized');
    return this.canvas;
  }

  private createCanvas(container: HTMLDivElement, pictureElement: HTMLImageElement, size: Size): CensorCanvas {
    const { konvaFactory } = this;
    const stage = konvaFactory.createStage({ container, ...size, draggable: true });
    const layer = konvaFactory.createLayer();
    const picture = konvaFactory.createImage({ image: pictureElement, ...size });
    // Shapes may be distorted freely but not mirrored, since outlineOf takes their size from width
    // times scale.
    const transformer = konvaFactory.createTransformer({ keepRatio: false, ignoreStroke: true, flipEnabled: false });
    // A function, so that each refresh reads the strength of that moment and not the one at
    // creation.
    const strength = () => this.censorSettings.strength$.value;
    const clippingGroups = {
      pixelization: new ClippingGroup(
        konvaFactory,
        size,
        (covered) => blockSize(strength(), covered),
        (edge) => pixelate(pictureElement, size, edge),
      ),
      blur: new ClippingGroup(
        konvaFactory,
        size,
        (covered) => blurRadius(strength(), size, covered),
        (radius) => blur(pictureElement, size, radius),
      ),
    };
    // The order is the order of drawing: effects lie above the picture, and covers are added above
    // both later.
    layer.add(picture, clippingGroups.pixelization.group, clippingGroups.blur.group, transformer);
    stage.add(layer);
    picture.on('click tap', () => this.select());
    // Drag events rise from the shapes to the stage, so this reports moved covers as well as a
    // moved picture.
    stage.on('dragmove', () => this.transformations.next());
    stage.on('wheel', ({ evt }) => {
      evt.preventDefault();
      // Turning the wheel up (negative deltaY) zooms in; with the Ctrl key held the direction is
      // reversed.
      const isZoomingIn = evt.deltaY < 0 !== evt.ctrlKey;
      this.zoom(stage, isZoomingIn ? ZOOM_STEP : 1 / ZOOM_STEP);
    });
    return { stage, layer, transformer, clippingGroups };
  }

  /** What is under the pointer stays there. */
  private zoom(stage: Konva.Stage, factor: number): void {
    const pointer = stage.getPointerPosition();
    if (!pointer) return;
    const scale = stage.scaleX() * factor;
    stage.scale({ x: scale, y: scale });
    // With the pointer at 100, the stage at 0 and a factor of 1.05 the stage moves to -5. The
    // point 100 of the picture is then shown at -5 + 105 = 100, where it was.
    stage.position({ x: pointer.x - (pointer.x - stage.x()) * factor, y: pointer.y - (pointer.y - stage.y()) * factor });
    this.transformations.next();
  }

  private addCover(shape: CensorShape['value'], outline: Outline, fill: Konva.ShapeConfig['fill'], group?: ClippingGroupName): void {
    const { layer, clippingGroups } = this.initialised();
    // The edge keeps its width when the shape is resized or the stage zoomed, because both happen
    // by scaling.
    const look = { name: COVER, fill, stroke: 'black', strokeScaleEnabled: false, draggable: true };
    const { konvaFactory } = this;
    this.zone.runOutsideAngular(() => {
      const cover: Cover =
        shape === 'ellipse'
          ? konvaFactory.createEllipse({ ...look, ...ellipseIn(outline) })
          : konvaFactory.createRect({ ...look, ...outline });
      // While a handle is pulled only the transformation is reported; the effects are computed
      // again when it is let go, as their strength depends on what is covered.
      (cover as Konva.Node)
        .on('click tap dragstart', () => this.select(cover))
        .on('transform', () => this.transformations.next())
        .on('transformend', () => this.followChanges());
      // Has to come before select, which looks the shape up in the groups to say which one it
      // belongs to.
      if (group) clippingGroups[group].covers.add(cover);
      layer.add(cover);
      this.select(cover);
      this.followChanges();
    });
  }

  private convert(cover: Cover, shape: CensorShape['value'], group?: ClippingGroupName): void {
    // The outline has the scale worked into its size: a rectangle 50 wide with scale 2 gives 100,
    // so the ellipse gets a radius of 50 and begins with scale 1.
    const [outline, fill] = [outlineOf(cover), cover.fill()];
    this.addCover(shape, outline, fill, group);
    // Comes after the new shape was added and selected, so the handles and the selection have
    // already left the old one.
    this.remove(cover);
  }

  private remove(cover: Cover): void {
    const { clippingGroups } = this.initialised();
    // Deleting from a set that lacks the cover does nothing, so the group needn't be known.
    Object.values(clippingGroups).forEach(({ covers }) => covers.delete(cover));
    cover.destroy();
  }

  private select(shape?: Cover): void {
    const { transformer, clippingGroups } = this.initialised();
    transformer.nodes(shape ? [shape] : []);
    // Covers are added above the handles, which would otherwise lie beneath the newest one.
    transformer.moveToTop();
    const names = Object.keys(clippingGroups) as ClippingGroupName[];
    this.selection.next({ shape, clippingGroup: names.find((name) => shape && clippingGroups[name].covers.has(shape)) });
  }

  /**
   * For changes nobody waits for: a failure becomes a message. Export awaits refreshEffects
   * itself, so there the failure stops the saving.
   */
  private followChanges(): void {
    this.refreshEffects().catch((error: unknown) => showFailure(this.toastService, 'Der Effekt konnte nicht gezeichnet werden.', error));
  }

  /** One after the other, so that the last one counts. */
  private refreshEffects(): Promise<void> {
    const { canvas } = this;
    const refresh = async () => {
      // The canvas was remembered when the refresh was queued. If it has been replaced or reset by
      // the time its turn comes, there is nothing left to draw on.
      if (!canvas || canvas !== this.canvas) return;
      for (const clippingGroup of Object.values(canvas.clippingGroups)) await clippingGroup.refresh();
    };
    // Passed for success and for failure, so one failed refresh doesn't block those after it, and
    // the caller learns only how its own ended.
    this.refreshing = this.refreshing.then(refresh, refresh);
    return this.refreshing;
  }
}
