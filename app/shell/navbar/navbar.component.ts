import { ChangeDetectionStrategy, Component, booleanAttribute, input } from '@angular/core';

/** The bar at the top of a screen: the logo and the screen's own buttons. */
@Component({
  selector: 'frontend-navbar',
  template: `
    <button type="button" aria-label="Logo" (click)="logoNavigationFunc()?.()">
      <img src="/assets/res/dadez_logo.svg" alt="" width="150" height="80" />
    </button>
    <ng-content />
  `,
  styles: ':host { display: flex; align-items: center; justify-content: space-between; gap: var(--space-2); padding: var(--space); padding-left: calc(var(--space) + var(--toggle-space, 0px)); }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NavbarComponent {
  readonly displayBreadcrumb = input(true, { transform: booleanAttribute });
  readonly enableBreadcrumbNavigation = input(false, { transform: booleanAttribute });
  readonly displayCurrentNameInBreadcrumb = input(false, { transform: booleanAttribute });
  readonly isCurrentNameInBreadcrumbEditable = input(false, { transform: booleanAttribute });
  readonly enableInteractionZone = input(false, { transform: booleanAttribute });
  readonly logoNavigationFunc = input<(() => void) | undefined>();
}
