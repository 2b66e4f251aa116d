/*
 * Shows a single button while BoxTools.canMerge holds, and nothing otherwise. A click runs the
 * merge action, which takes the boxes from the session's selection, so none are passed from here;
 * the running state of that action drives the spinner.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import { BoxTools } from './box-tools';

/** Merges the selected boxes. */
@Component({
  selector: 'frontend-box-tools',
  imports: [Button, Tooltip],
  template: `
    @if (tools.canMerge()) {
      <p-button
        icon="custom-icon-merge"
        severity="secondary"
        pTooltip="Boxen zusammenfügen"
        ariaLabel="Boxen zusammenfügen"
        [loading]="tools.merge.isRunning()"
        [outlined]="true"
        (onClick)="tools.merge.run()"
      />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BoxToolsComponent {
  protected readonly tools = inject(BoxTools);
}
