/*
 * Shows a role's name on a background that getColorForRole picks, with a fallback colour for roles
 * it doesn't know; the host binding follows whenever the role input changes.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { getColorForRole } from './evaluation';

/** A role in its own colour. */
@Component({
  selector: 'frontend-role-tag',
  template: '{{ role() }}',
  styles: `
    :host {
      padding: 0 var(--space);
      border-radius: var(--radius);
      color: var(--text-on-colour);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[style.background]': 'color()' },
})
export class RoleTagComponent {
  readonly role = input.required<string>();
  protected readonly color = computed(() => getColorForRole(this.role()));
}
