import {
  ChangeDetectionStrategy,
  Component,
  Injector,
  afterNextRender,
  booleanAttribute,
  computed,
  inject,
  input,
  model,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { InputNumber, type InputNumberInputEvent } from 'primeng/inputnumber';
import { replaceZero } from './replace-zero';

let count = 0;

/** A whole number between a minus and a plus button. */
@Component({
  selector: 'ui-buttoned-number-input',
  imports: [FormsModule, InputNumber],
  template: `
    @if (shownLabel(); as text) {
      <label [for]="id">{{ text }}</label>
    }
    <p-inputnumber
      buttonLayout="horizontal"
      incrementButtonIcon="custom-icon-add"
      decrementButtonIcon="custom-icon-remove"
      [inputId]="id"
      [ariaLabel]="shownLabel() ? undefined : ariaLabel()"
      [inputStyle]="fluid() ? undefined : { width: width() }"
      [fluid]="fluid()"
      [showButtons]="true"
      [allowEmpty]="false"
      [useGrouping]="false"
      [min]="min()"
      [max]="max()"
      [step]="step()"
      [suffix]="suffix()"
      [disabled]="!enabled()"
      [ngModel]="value()"
      (ngModelChange)="change($event)"
      (onInput)="selectEmptied($event)"
      (onKeyDown)="replaceZero($any($event))"
    />
    @if (error(); as text) {
      <small role="alert">{{ text }}</small>
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      flex-direction: column;
      gap: var(--space-half);
    }
    small {
      color: var(--danger-dark);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ButtonedNumberInputComponent {
  private readonly injector = inject(Injector);

  readonly value = model.required<number>();
  readonly min = input<number>();
  readonly max = input<number>();
  readonly step = input(1);
  /** Stands behind the number. */
  readonly suffix = input<string>();
  /** Above the field; "{value}" stands for the number. */
  readonly label = input<string>();
  /** For screen readers, where something else on the screen says what the number is. */
  readonly ariaLabel = input<string>();
  readonly fluid = input(false, { transform: booleanAttribute });
  readonly error = input<string>();
  readonly enabled = input(true);

  protected readonly replaceZero = replaceZero;
  protected readonly id = `number-input-${count++}`;
  protected readonly shownLabel = computed(() => this.label()?.replaceAll('{value}', String(this.value())));
  /** Room for the largest number. */
  protected readonly width = computed(() => `${Math.max(6, String(this.max() ?? '').length + 4) + (this.suffix()?.length ?? 0)}ch`);

  protected change(value: number | null | undefined): void {
    if (value == null) return;
    this.value.set(Math.min(this.max() ?? Infinity, Math.max(this.min() ?? -Infinity, value)));
  }

  /** Emptied, the field shows its least number. What is typed next takes the place of that, or 5 would become 50. */
  protected selectEmptied({ originalEvent: { target }, value }: InputNumberInputEvent): void {
    if (Number(value) || !(target instanceof HTMLInputElement)) return;
    target.select();
    // The kit shows 0 first.
    if (this.min()) afterNextRender(() => target.select(), { injector: this.injector });
  }
}
