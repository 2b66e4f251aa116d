import type { ColorConfig } from './color-config';
import type { GridBackground } from './grid-background';

export class GridDesign {
  constructor(
    readonly colorConfig: ColorConfig,
    readonly gridBackground: GridBackground,
    /** The grid whose design this is; another one where the design is inherited. */
    readonly gridId: number,
    /** For screens that are higher than wide. */
    readonly verticalGridBackground?: GridBackground,
  ) {}
}
