import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';

/** What a colour class says, else the value itself. */
const colours: Record<string, string> = { 'allowed-green': '#02ff02', 'forbidden-red': '#ff1616' };

/** Shows whether somebody may do something, and where that comes from. A press turns it round. */
@Component({
  selector: 'frontend-policy-rule-state-button',
  template: `
    @if (!hidden()) {
      <button
        type="button"
        role="switch"
        [attr.aria-checked]="value()"
        [attr.aria-label]="label()"
        [class.forbidden]="!value()"
        [style.background-color]="backgroundColor()"
        [title]="hint()"
        (click)="valueChange.emit(!value())"
      >
        <span aria-hidden="true" [class]="value() ? onIcon() : offIcon()"></span>
      </button>
    }
  `,
  styleUrl: './round-button.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PolicyRuleStateButtonComponent {
  readonly hidden = input(false);
  readonly value = input.required<boolean>();
  /** "allowed-green", "forbidden-red" or empty. */
  readonly colorClass = input('');
  readonly onIcon = input('');
  readonly offIcon = input('');
  /** For screen readers: whose right to do what. */
  readonly label = input('');
  /** Where the right comes from. */
  readonly hint = input('');
  readonly valueChange = output<boolean>();

  protected readonly backgroundColor = computed(() => colours[this.colorClass()] ?? (this.value() ? '#25a125' : '#c42424'));
}
