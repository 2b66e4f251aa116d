/*
 * Draws one icon button per tool and reports which action was pressed, leaving it to the holder to
 * carry it out.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import type { Tool } from './requests';

/** Buttons with icons, in a row. */
@Component({
  selector: 'frontend-toolbar',
  imports: [Button, Tooltip],
  template: `
    @for (tool of tools(); track tool.action) {
      <p-button
        severity="secondary"
        [ariaLabel]="tool.name ?? tool.label"
        [pTooltip]="tool.label"
        [icon]="tool.icon"
        [outlined]="true"
        (onClick)="use.emit({ action: tool.action, event: $event })"
      />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-half);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ToolbarComponent<Action> {
  /**
   * Actions have to differ within one list, since the buttons are tracked by them.
   */
  readonly tools = input.required<readonly Tool<Action>[]>();
  /**
   * The click comes along for holders that open a pop-up with it, as OverlayManager.toggle takes
   * an event.
   */
  readonly use = output<{ action: Action; event: Event }>();
}
