/*
 * Puts a visible label beside a PrimeNG select and passes the chosen value both ways through a
 * model.
 */
import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Select } from 'primeng/select';

/**
 * Shared by all instances, and goes up with each one that is created.
 */
let count = 0;

/** One of several described values. */
@Component({
  selector: 'frontend-labelled-select',
  imports: [FormsModule, Select],
  template: `
    <span [id]="id">{{ label() }}</span>
    <p-select
      appendTo="body"
      optionLabel="description"
      optionValue="value"
      [ariaLabelledBy]="id"
      [options]="options()"
      [(ngModel)]="value"
    />
  `,
  styles: `
    :host {
      display: inline-flex;
      align-items: center;
      gap: var(--space-2);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LabelledSelectComponent {
  readonly label = input.required<string>();
  readonly options = input.required<{ description: string; value: string }[]>();
  readonly value = model.required<string>();

  /**
   * The initializer runs once per instance, giving labelled-select-0, then labelled-select-1. With
   * equal ids, ariaLabelledBy could lead to another select's label.
   */
  protected readonly id = `labelled-select-${count++}`;
}
