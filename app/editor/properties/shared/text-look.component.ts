import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { InputNumber } from 'primeng/inputnumber';
import { Select } from 'primeng/select';
import { Slider } from 'primeng/slider';
import { Tooltip } from 'primeng/tooltip';
import type { TextStyleRecord } from '../../../model/mappers/records/media.record';
import { FontFamilies } from '../../../model/options/font-families';

let count = 0;

/** Colour, typeface and size of a text. */
@Component({
  selector: 'frontend-text-look',
  imports: [FormsModule, InputNumber, Select, Slider, Tooltip],
  template: `
    <div class="line">
      <input
        #color
        type="color"
        aria-label="Textfarbe"
        pTooltip="Textfarbe"
        [value]="hexColor()"
        (input)="change.emit({ color: color.value })"
      />
      <label [for]="id + 'font'">Schriftart:</label>
      <p-select
        class="font"
        optionLabel="description"
        optionValue="value"
        [inputId]="id + 'font'"
        [fluid]="true"
        [ngModel]="fontFamily()"
        [options]="fontFamilies"
        [placeholder]="style().fontFamily"
        (ngModelChange)="change.emit({ fontFamily: $event })"
      >
        <ng-template #item let-font>
          <span [style.font-family]="font.value">{{ font.description }}</span>
        </ng-template>
      </p-select>
    </div>
    <div class="line">
      <label [for]="id + 'size'">Größe:</label>
      <p-slider
        class="slider"
        ariaLabel="Größe"
        [max]="3"
        [min]="0.1"
        [ngModel]="style().scale"
        [step]="0.1"
        (ngModelChange)="change.emit({ scale: $event })"
      />
      <p-inputnumber
        suffix="x"
        [inputId]="id + 'size'"
        [max]="3"
        [min]="0.1"
        [minFractionDigits]="1"
        [ngModel]="style().scale"
        [inputStyle]="{ width: '5rem' }"
        (ngModelChange)="change.emit({ scale: $event })"
      />
    </div>
  `,
  styleUrl: './rows.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextLookComponent {
  readonly style = input.required<Pick<TextStyleRecord, 'color' | 'fontFamily' | 'scale'>>();
  /** What was changed; a size of null when the field was emptied. */
  readonly change = output<{ color: string } | { fontFamily: string } | { scale: number | null }>();

  protected readonly fontFamilies = FontFamilies;
  /** Typefaces may have been stored with or without quotation marks. */
  protected readonly fontFamily = computed(() => {
    const stored = unquoted(this.style().fontFamily);
    return FontFamilies.find(({ value }) => unquoted(value) === stored)?.value;
  });
  /** Colours may have been stored by their names. */
  protected readonly hexColor = computed(() => {
    const context = document.createElement('canvas').getContext('2d');
    if (context) context.fillStyle = this.style().color;
    return String(context?.fillStyle ?? '#000000').slice(0, 7);
  });
  protected readonly id = `text-look-${count++}-`;
}

function unquoted(fontFamily: string): string {
  return fontFamily.replace(/["']/g, '');
}
