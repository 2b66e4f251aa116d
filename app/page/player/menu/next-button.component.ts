import { ChangeDetectionStrategy, Component, booleanAttribute, inject, input } from '@angular/core';
import { BarButtonComponent } from '../../../shell/navbar/bar-button.component';
import { ProgressCircleComponent } from '../../../shell/progress-circle/progress-circle.component';
import { InactivityAdvance } from '../inactivity-advance';
import { PageSteps } from '../page-steps';

/** Turns to the next page. A ring around it fills when that is about to happen by itself. */
@Component({
  selector: 'frontend-next-button',
  imports: [BarButtonComponent, ProgressCircleComponent],
  template: `
    <frontend-bar-button
      icon="arrow_forward"
      hint="Nächste Seite"
      [disabled]="disabled() || !pageSteps.canStepForward()"
      [size]="size()"
      (click)="pageSteps.nextContent($event)"
    />
    @if (inactivityAdvance.shouldInactivityBeChecked()) {
      <ui-progress-circle centerColor="transparent" [min]="5" [max]="10" [value]="inactivityAdvance.inactiveSeconds()" />
    }
  `,
  styles: `
    :host {
      position: relative;
      display: grid;
      place-items: center;
    }
    ui-progress-circle {
      position: absolute;
      inset: 0;
      width: auto;
      height: auto;
      pointer-events: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(click)': 'onClick($event)' },
})
export class NextButtonComponent {
  protected readonly pageSteps = inject(PageSteps);
  protected readonly inactivityAdvance = inject(InactivityAdvance);

  readonly size = input.required<number>();
  readonly disabled = input(false, { transform: booleanAttribute });

  /** Nobody touches a closed button in vain: it hears nothing itself, so the touch falls through to this element. */
  protected onClick(touch: Event): void {
    if (touch.target === touch.currentTarget && !this.pageSteps.canStepForward()) void this.pageSteps.nextContent(touch);
  }
}
