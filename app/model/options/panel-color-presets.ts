import { PanelColor } from '../board/panel-color';

/** Shared values: take a `copy()` before changing one. */
export const PanelColorPresets = {
  /** Default of several tiles; questions. */
  blue: new PanelColor('#3eaaff', '#51affc', '#2197ff'),
  /** Answers. */
  yellow: new PanelColor('#ffd044', '#ffda61', '#ffbb00'),
  /** Open-ended answers not yet graded. */
  grey: new PanelColor('#a6a6a6', '#c0c0c0', '#8d8d8d'),
  /** Full points. */
  green: new PanelColor('#86ff86', '#b9ffb9', '#53ff53'),
  /** No points. */
  red: new PanelColor('#fd6969', '#fe9b9b', '#fc3737'),
  /** Some of the points. */
  lightYellow: new PanelColor('#ffda61', '#ffe694', '#ffce2e'),
  /** Learning paths placed on a board. */
  lightBlue: new PanelColor('lightblue', 'lightblue', 'lightblue'),
};
