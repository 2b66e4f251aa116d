/*
 * Wraps PrimeNG's select so that the chosen entry and those in the list are drawn by one template,
 * with icon and description. The owner passes the selected option in and hears of a new choice by
 * the output; the component itself stores nothing. The list is attached to the body, so that a
 * container such as a dialog doesn't cut it off.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Select } from 'primeng/select';

export interface IconOption {
  value: string;
  /**
   * Shown as the entry's text and used in the picture's alternative text, too.
   */
  description: string;
  /** File in assets/icons, without ".svg". */
  icon: string;
}

/** A list to choose from whose entries show a small picture. */
@Component({
  selector: 'ui-icon-select',
  imports: [FormsModule, NgTemplateOutlet, Select],
  template: `
    <p-select
      appendTo="body"
      optionLabel="description"
      [ariaLabelledBy]="id() && id() + '-label'"
      [fluid]="true"
      [inputId]="id()"
      [ngModel]="selectedOption()"
      [options]="options()"
      [size]="size()"
      (ngModelChange)="selectedOptionChange.emit($event)"
    >
      <ng-template #selectedItem let-option>
        <ng-container [ngTemplateOutlet]="entry" [ngTemplateOutletContext]="{ $implicit: option }" />
      </ng-template>
      <ng-template #item let-option>
        <ng-container [ngTemplateOutlet]="entry" [ngTemplateOutletContext]="{ $implicit: option }" />
      </ng-template>
    </p-select>
    <ng-template #entry let-option>
      <span class="entry">
        <img [alt]="'Icon for ' + option.description" [src]="'./assets/icons/' + option.icon + '.svg'" />
        {{ option.description }}
      </span>
    </ng-template>
  `,
  styles: `
    :host {
      display: block;
    }
    .entry {
      display: flex;
      align-items: center;
      gap: 0.5rem;
    }
    img {
      width: 1.5rem;
      height: 1.5rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IconSelectComponent<Option extends IconOption> {
  readonly options = input.required<Option[]>();
  /**
   * A whole option, not its value, as the select is given no optionValue. Without one nothing is
   * selected.
   */
  readonly selectedOption = input<Option>();
  /** Of the list. The element with this id and "-label" behind it names the list. */
  readonly id = input<string>();
  readonly size = input<'small' | 'large'>();
  /**
   * Named after the input with "Change" behind it, so that owners may also bind both at once with
   * [(selectedOption)]. It emits the option in the owner's own type, such as CensorShape.
   */
  readonly selectedOptionChange = output<Option>();
}
