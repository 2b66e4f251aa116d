/*
 * Offers a fixed list of typefaces in a dropdown and writes the chosen value to the `font` model.
 * The stored font is first matched to an entry of the list, regardless of quotation marks. A font
 * that matches none selects nothing and stands there as the placeholder, and the model keeps it
 * until somebody chooses another.
 */
import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Select } from 'primeng/select';
import { FontFamilies } from '../model/options/font-families';

/** One of the typefaces for texts, each written in itself: `<frontend-font-select [(font)]="font" />`. */
@Component({
  selector: 'frontend-font-select',
  imports: [FormsModule, Select],
  template: `
    <p-select
      appendTo="body"
      optionLabel="description"
      optionValue="value"
      ariaLabel="Schriftart"
      [disabled]="disabled()"
      [fluid]="true"
      [inputId]="inputId()"
      [ngModel]="known()"
      [options]="fontFamilies"
      [placeholder]="font()"
      (ngModelChange)="font.set($event)"
    >
      <ng-template #selectedItem let-chosen>
        <span [style.font-family]="chosen.value">{{ chosen.description }}</span>
      </ng-template>
      <ng-template #item let-choice>
        <span [style.font-family]="choice.value">{{ choice.description }}</span>
      </ng-template>
    </p-select>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FontSelectComponent {
  /** CSS font family. */
  readonly font = model.required<string>();
  readonly disabled = input(false, { transform: booleanAttribute });
  /** For a label of its own. */
  readonly inputId = input<string>();

  protected readonly fontFamilies = FontFamilies;
  /** Typefaces may have been stored with or without quotation marks. */
  protected readonly known = computed(() => {
    // A stored `"Open Sans", serif` and a listed `Open Sans, serif` both come down to the latter.
    // What is returned is the list's own spelling, because the select finds its option by that
    // value.
    const stored = unquoted(this.font());
    return FontFamilies.find(({ value }) => unquoted(value) === stored)?.value;
  });
}

function unquoted(fontFamily: string): string {
  return fontFamily.replace(/["']/g, '');
}
