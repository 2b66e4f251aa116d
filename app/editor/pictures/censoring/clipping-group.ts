import type Konva from 'konva';
import type { KonvaFactory } from '../../../canvas/konva-factory';
import type { Size } from '../../../model/size';
import { type Cover, outlineOf, traceCover } from './shape-outline';

/** A changed copy of the whole picture that is seen only inside of its shapes. */
export class ClippingGroup {
  readonly group: Konva.Group;
  readonly covers = new Set<Cover>();
  private readonly effect: Konva.Image;
  private drawnAmount?: number;

  /**
   * @param amountFor how strong the effect is to be, for what it covers
   * @param draw makes the changed copy
   */
  constructor(
    konvaFactory: KonvaFactory,
    size: Size,
    private readonly amountFor: (covered: readonly Size[]) => number,
    private readonly draw: (amount: number) => Promise<HTMLImageElement>,
  ) {
    this.group = konvaFactory.createGroup({
      listening: false,
      clipFunc: (context) => this.covers.forEach((cover) => traceCover(context, cover)),
    });
    // "copy" takes away what lies below. Otherwise that would shine through where the picture is transparent.
    this.effect = konvaFactory.createImage({ ...size, image: undefined, globalCompositeOperation: 'copy' });
    this.group.add(this.effect);
  }

  async refresh(): Promise<void> {
    const amount = this.amountFor([...this.covers].map(outlineOf));
    if (amount === this.drawnAmount) return;
    this.effect.image(await this.draw(amount));
    this.drawnAmount = amount;
  }
}
