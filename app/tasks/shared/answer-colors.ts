import { PanelColor } from '../../model/board/panel-color';
import { PanelColorPresets } from '../../model/options/panel-color-presets';

/** How an answer stands once the right one is known. */
export type AnswerColorClass =
  /** Right. */
  | 'green-answer'
  /** Wrong. */
  | 'red-answer'
  /** Would have been right; also every answer before the result is known. */
  | 'yellow-answer'
  /** Rightly left alone. */
  | 'grey-answer';

export const answerColors: Record<AnswerColorClass, PanelColor> = {
  'green-answer': PanelColorPresets.green,
  'red-answer': PanelColorPresets.red,
  'yellow-answer': PanelColorPresets.yellow,
  'grey-answer': new PanelColor('#d3d3d3', '#ededed', '#bababa'),
};
