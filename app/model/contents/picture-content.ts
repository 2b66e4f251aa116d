import type { ScalingMode } from '../options/scaling-mode';

export interface PictureStyle {
  scaleType: ScalingMode;
  /** Percent. */
  size: number;
}

export interface PictureContent {
  /** The picture's whole URL, or the empty text. */
  filePath: string;
  style: PictureStyle;
}
