/*
 * Draws a picture as large as its host allows, with a frame that can be moved and resized, and
 * keeps the chosen area in the picture's own units. The stage is built anew when the picture or
 * the size of the host changes. Gestures on the frame write to the crop area, and an area set from
 * outside moves the frame; a tolerance keeps the two from chasing each other.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  NgZone,
  effect,
  inject,
  input,
  model,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import Konva from 'konva';
import type { Size } from '../../../model/size';
import { type CropArea, inPixels, isNearly, movedWithin, scaled, wholePicture, within } from './crop-area';

/** Room for the handles around the picture, in pixels. */
const MARGIN = 10;

/** A picture with a frame that says which part of it is to be kept. */
@Component({
  selector: 'frontend-image-crop',
  template: '<div #stage></div>',
  styles: `
    :host {
      display: grid;
      place-items: center;
      min-width: 0;
      min-height: 0;
      overflow: hidden;
      touch-action: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImageCropComponent {
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly zone = inject(NgZone);

  /** Its size is the picture's. */
  readonly source = input.required<Konva.Image>();
  /** Begins with the whole picture. */
  readonly autoSizeCropArea = input(true);
  readonly cropArea = model.required<CropArea>();
  /** The whole picture, once it is shown. */
  readonly oldArea = output<CropArea>();

  private readonly container = viewChild.required<ElementRef<HTMLDivElement>>('stage');
  /**
   * Differences below one pixel count as the same size, so they don't rebuild the stage.
   */
  private readonly hostSize = signal<Size>({ width: 0, height: 0 }, { equal: isSameSize });
  /** Puts the frame around an area that was given from outside. */
  private readonly show = signal<((area: CropArea) => void) | undefined>(undefined);

  constructor() {
    effect((onCleanup) => {
      const sizes = new ResizeObserver(([{ contentRect }]) => {
        // Waits for the next frame, because the redraw changes the layout and shouldn't do so
        // within the observer's own notification.
        const frame = requestAnimationFrame(() => this.hostSize.set({ width: contentRect.width, height: contentRect.height }));
        onCleanup(() => cancelAnimationFrame(frame));
      });
      sizes.observe(this.host);
      onCleanup(() => sizes.disconnect());
    });
    effect((onCleanup) => {
      const [picture, size] = [this.source(), this.hostSize()];
      // Nothing has been measured yet. A height of 0 is allowed, as the scale then follows from
      // the width alone.
      if (!size.width) return;
      // Drawing reads and sets the crop area. If that were tracked, each finished gesture would
      // build the whole stage again.
      const stage = untracked(() => this.zone.runOutsideAngular(() => this.draw(picture, size)));
      onCleanup(() => stage.destroy());
    });
    // Runs after the frame's own changes too, where the comparison in the function set by draw
    // leaves the frame alone.
    effect(() => this.show()?.(this.cropArea()));
  }

  private draw(picture: Konva.Image, available: Size): Konva.Stage {
    const original = { width: picture.width(), height: picture.height() };
    const scale = displayScale(original, available);
    const shown = { width: original.width * scale, height: original.height * scale };
    // With automatic size each redraw begins with the whole picture again; otherwise the chosen
    // area survives a change of size.
    const area = this.autoSizeCropArea() ? wholePicture(original) : this.cropArea();
    this.cropArea.set(area);
    this.oldArea.emit(wholePicture(original));

    const stage = new Konva.Stage({
      container: this.container().nativeElement,
      width: shown.width + 2 * MARGIN,
      height: shown.height + 2 * MARGIN,
    });
    // The layer is shifted by the margin, so the positions of the frame count from the picture's
    // corner.
    const layer = new Konva.Layer({ x: MARGIN, y: MARGIN });
    const createPicture = () => new Konva.Image({ image: picture.image(), ...shown, listening: false });
    const frame = new Konva.Rect({ ...scaled(area, scale), stroke: 'red', strokeWidth: 4, strokeScaleEnabled: false, draggable: true });
    const shade = new Konva.Rect({ ...shown, fill: 'black', opacity: 0.5, listening: false });
    // Evaluated at each drawing, so the bright part follows the frame while it is being pulled.
    const kept = new Konva.Group({ clipFunc: (context) => context.rect(...corners(placeOf(frame))), listening: false });
    kept.add(createPicture());
    const handles = new Konva.Transformer({
      nodes: [frame],
      anchorSize: 16, // also for fingers
      rotateEnabled: false,
      keepRatio: false,
      flipEnabled: false,
      // The box counts from the stage's corner, so the margin is taken off before limiting and
      // added again. A box at x 4, 100 wide, becomes -6, is cut to 0 with width 94, and returns as
      // 10: its right edge stays at 104.
      boundBoxFunc: (_, box) => ({
        ...moved(within(moved(box, -MARGIN), shown), MARGIN),
        rotation: 0,
      }),
    });
    // A dragged frame keeps its size and stops at the picture's edge.
    frame.on('dragmove', () => frame.position(movedWithin(placeOf(frame), shown)));
    frame.on('dragend transformend', () => {
      const place = placeOf(frame);
      // Pulling changes the scale, not the width. A width of 100 with scale 1.5 becomes 150 with
      // scale 1, so the next gesture starts from plain sizes.
      frame.setAttrs({ ...place, scaleX: 1, scaleY: 1 });
      // Back to the picture's units: at a scale of 0.5 a frame 150 wide means 300. The listeners
      // were attached outside Angular's zone, so the result is brought back into it.
      this.zone.run(() => this.cropArea.set(inPixels(scaled(place, 1 / scale), original)));
    });
    layer.add(createPicture(), shade, kept, frame, handles);
    stage.add(layer);
    this.show.set((given) => {
      const place = scaled(given, scale);
      // Rounding to whole sizes comes back as a small difference: 150.2 at scale 0.5 is stored as
      // 300 and returns as 150. Below half a pixel the frame stays put instead of jumping.
      if (!isNearly(place, placeOf(frame), 0.5)) frame.setAttrs({ ...place, scaleX: 1, scaleY: 1 });
    });
    return stage;
  }
}

/**
 * The smaller ratio wins, so the whole picture is visible: 800 by 400 in a host of 420 by 320
 * leaves 400 by 300, and of 0.5 and 0.75 it takes 0.5. The lower limit of 1 keeps the scale above
 * zero in a very narrow host.
 */
function displayScale(picture: Size, available: Size): number {
  const [width, height] = [Math.max(available.width - 2 * MARGIN, 1), available.height - 2 * MARGIN];
  const fittingWidth = width / picture.width;
  return height > 0 ? Math.min(fittingWidth, height / picture.height) : fittingWidth;
}

/** As it is seen while somebody pulls at it. */
function placeOf(frame: Konva.Rect): CropArea {
  return { x: frame.x(), y: frame.y(), width: frame.width() * frame.scaleX(), height: frame.height() * frame.scaleY() };
}

function moved({ x, y, width, height }: CropArea, distance: number): CropArea {
  return { x: x + distance, y: y + distance, width, height };
}

function corners({ x, y, width, height }: CropArea): [number, number, number, number] {
  return [x, y, width, height];
}

function isSameSize(a: Size, b: Size): boolean {
  return Math.abs(a.width - b.width) < 1 && Math.abs(a.height - b.height) < 1;
}
