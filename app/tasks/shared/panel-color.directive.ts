import { Directive, input } from '@angular/core';
import type { PanelColor } from '../../model/board/panel-color';
import { PanelColorPresets } from '../../model/options/panel-color-presets';

/** Has its colours at hand for the element's style, and for all that stands in it. */
@Directive({
  selector: '[panelColor]',
  host: {
    '[style.--display-color-normal]': 'panelColor().normal',
    '[style.--display-color-hover]': 'panelColor().hover',
    '[style.--display-color-down]': 'panelColor().down',
  },
})
export class PanelColorDirective {
  /** Without a value: that of questions. */
  readonly panelColor = input(PanelColorPresets.blue, { transform: (color: PanelColor | '') => color || PanelColorPresets.blue });
}
