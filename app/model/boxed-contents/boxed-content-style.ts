export const audioIconPositions = [
  'top-left',
  'top-center',
  'top-right',
  'center-left',
  'center',
  'center-right',
  'bottom-left',
  'bottom-center',
  'bottom-right',
] as const;
export type AudioIconPosition = (typeof audioIconPositions)[number];

/** How a box on a picture looks in one of its states. Editors change it in place. */
export class BoxedContentStateStyle {
  constructor(
    public borderColor: string,
    /** Pixels. */
    public borderSize: number,
    /** CSS border style. */
    public borderStyle: string,
    public hasShadow: boolean,
    public backgroundColor: string,
    /** 0 to 1. */
    public backgroundOpacity: number,
    public showAudioIcon: boolean,
    /** An `AudioIconPosition`; any other text counts as "bottom-right". */
    public audioIconPosition: string,
  ) {}
}

/** The frame of a box on a picture. Editors change it in place. */
export class BoxedContentStyle {
  constructor(
    public normal: BoxedContentStateStyle,
    /** While the box plays or is touched. */
    public active: BoxedContentStateStyle,
    /** 0 to 50; ten of them are one rem. */
    public borderRadius: number,
  ) {}
}
