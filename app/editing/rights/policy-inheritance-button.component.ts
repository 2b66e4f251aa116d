/*
 * Shows how far rules are inherited and steps through the three settings in a fixed circle. A
 * table holds the look and the successor of each setting; a press writes the successor to the
 * model, from which icon, colour and tooltip are derived again. The parent learns of it through
 * the two-way binding, and nothing is stored here.
 */
import { ChangeDetectionStrategy, Component, computed, input, model } from '@angular/core';
import { Inheritance } from '../../model/options/policy-enums';

/**
 * The `next` values must form one closed circle, or a setting can't be reached by pressing: Self,
 * SelfAndChildren, ChildrenOnly, then Self again. A new `Inheritance` value needs an entry here
 * too, as the state is looked up without a fallback.
 */
const states = {
  [Inheritance.Self]: {
    next: Inheritance.SelfAndChildren,
    icon: 'custom-icon-cancel',
    tooltip: 'Keine Vererbung (nur diese Taste/Ebene)',
    colour: '#ff1616',
  },
  [Inheritance.SelfAndChildren]: {
    next: Inheritance.ChildrenOnly,
    icon: 'custom-icon-inheritance-self-and-children',
    tooltip: 'Diese Taste/Ebene & Vererbung',
    colour: '#02ff02',
  },
  [Inheritance.ChildrenOnly]: {
    next: Inheritance.Self,
    icon: 'custom-icon-inheritance-only-children',
    tooltip: 'Nur Vererbung (nicht diese Taste/Ebene)',
    colour: '#fff702',
  },
};

/** How far somebody's rules on a panel reach. Each press goes on to the next way. */
@Component({
  selector: 'frontend-policy-inheritance-button',
  template: `
    <button
      type="button"
      [attr.aria-label]="label() + tooltip()"
      [disabled]="disabled()"
      [style.background-color]="state().colour"
      [title]="tooltip()"
      (click)="inheritanceState.set(state().next)"
    >
      <span aria-hidden="true" [class]="state().icon"></span>
    </button>
  `,
  styleUrl: './round-button.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PolicyInheritanceButtonComponent {
  readonly inheritanceState = model.required<Inheritance>();
  /** For screen readers: whose rules; comes before the state. */
  readonly label = input('');
  /** There is no rule that could reach further. */
  readonly disabled = input(false);

  protected readonly state = computed(() => states[this.inheritanceState()]);
  /**
   * Also ends the `aria-label`, joined to `label` without a space, so the label has to bring its
   * own separator. While disabled, only this text changes; icon and colour still show the setting.
   */
  protected readonly tooltip = computed(() => (this.disabled() ? 'Ohne eigene Regel gibt es nichts zu vererben' : this.state().tooltip));
}
