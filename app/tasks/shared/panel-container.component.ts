import { ChangeDetectionStrategy, Component } from '@angular/core';
import { PanelColorDirective } from './panel-color.directive';

/** The coloured frame of one item of a task or survey. What stands in it may use the colours, too. */
@Component({
  selector: 'dadez-ui-panel-container',
  template: '<ng-content />',
  styles: `
    :host {
      display: block;
      width: 100%;
      height: 100%;
      min-height: 0;
      padding: var(--space);
      border-radius: var(--radius-tile);
      background: var(--display-color-normal);
      box-shadow: 5px 5px 5px -2px color-mix(in srgb, var(--text), transparent 50%);
    }
    @media (forced-colors: active) {
      :host {
        border: 1px solid;
      }
    }
    @media (hover: hover) {
      :host(:hover) {
        background: var(--display-color-hover);
      }
    }
    :host(:active) {
      background: var(--display-color-down);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  hostDirectives: [{ directive: PanelColorDirective, inputs: ['panelColor: color'] }],
})
export class PanelContainerComponent {}
