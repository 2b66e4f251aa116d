import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { AccessibilityService } from '../../core/session/accessibility/accessibility.service';
import { BarButtonComponent } from './bar-button.component';

/** Ways off a screen within reach of people who can't get to its top, and what brings the rest of the screen down to them. */
@Component({
  selector: 'frontend-lower-bar',
  imports: [BarButtonComponent],
  template: `
    <ng-content />
    @if (accessibilityService.accessibleNavigation()?.wheelchairModeVisible) {
      <frontend-bar-button
        icon="accessible"
        label="Rollstuhlmodus"
        [active]="accessibilityService.wheelchairMode()"
        [size]="iconSize()"
        (click)="toggle()"
      />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: none;
      justify-content: center;
      gap: var(--space-3);
      padding: var(--space);
      border-top: 1px solid var(--line);
      background: var(--surface);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { role: 'navigation', 'aria-label': 'Unten' },
})
export class LowerBarComponent {
  protected readonly accessibilityService = inject(AccessibilityService);

  readonly iconSize = input.required<number>();

  protected toggle(): void {
    this.accessibilityService.wheelchairMode.update((isOn) => !isOn);
  }
}
