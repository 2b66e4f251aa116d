import { type Fields, copyWith } from '../copy-with';
import type { PanelColor } from './panel-color';

/** A template of panel colours. */
export class ColorConfig {
  constructor(
    readonly colors: PanelColor[],
    /** Off: every panel takes the first colour. On: the colours go on row by row or column by column. */
    readonly secondaryEnabled: boolean,
    readonly name: string,
    /** -1 for a template that isn't stored yet. */
    readonly templateId: number,
    readonly columnColored: boolean,
  ) {}

  with(changes: Partial<Fields<ColorConfig>>): ColorConfig {
    return copyWith<ColorConfig>(this, changes);
  }

  /** A template of its own, not stored yet. */
  copy(name = this.name): ColorConfig {
    return new ColorConfig(this.copyColors(this.colors), this.secondaryEnabled, name, -1, this.columnColored);
  }

  copyColors(colors: PanelColor[]): PanelColor[] {
    return colors.map((color) => color.copy());
  }
}
