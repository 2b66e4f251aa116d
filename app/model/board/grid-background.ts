export type BackgroundType = 'solid' | 'linear' | 'radial' | 'image';

/** A stop of a gradient. */
export interface GradientColor {
  color: string;
  /** 0 to 100. */
  percentage: number;
}

export class GradientConfig {
  constructor(
    /** CSS direction of a linear gradient or centre of a radial one. */
    readonly direction: string,
    readonly colors: GradientColor[],
  ) {}
}

export class ImageConfig {
  constructor(
    readonly url: string,
    /** 0 to 1. */
    readonly opacity: number,
    /** CSS background size. */
    readonly state = 'cover',
    /** CSS background position. */
    readonly position = 'center center',
  ) {}
}

export class GridBackground {
  constructor(
    readonly backgroundType: BackgroundType,
    readonly solidColor: string,
    readonly gradientConfig: GradientConfig,
    readonly imageConfig: ImageConfig,
  ) {}
}
