import type { Direction } from '../options/direction';

export interface TextStyle {
  bold: boolean;
  italic: boolean;
  underline: boolean;
  /** CSS font family. */
  fontFamily: string;
  /** 1 is the normal size. */
  scale: number;
  color: string;
}

/** A text with its place, such as "Top", "Center" or "Bottom". */
export class TextContent<Position = string, Style = TextStyle> {
  constructor(
    readonly text: string,
    readonly position: Position,
    readonly style: Style,
  ) {}
}

/** The caption of a checkbox: placed beside the box and never bold, italic or underlined. */
export type CheckboxCaption = TextContent<Direction, Pick<TextStyle, 'fontFamily' | 'color' | 'scale'>>;
