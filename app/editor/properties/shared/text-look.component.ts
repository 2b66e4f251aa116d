/*
 * Offers colour, typeface and size for a text and emits each change on its own, as an object with
 * a single key. Slider and number field show the same scale, from 0.1 to 3 in tenths on the
 * slider. Nothing is kept here: the owner merges the change into its style and passes the new
 * style back in. Owners also have to deal with a scale of null.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { InputNumber } from 'primeng/inputnumber';
import { Slider } from 'primeng/slider';
import { Tooltip } from 'primeng/tooltip';
import type { TextStyleRecord } from '../../../model/mappers/records/media.record';
import { hexColor } from '../../../staff-kit/color-picker/hex-color';
import { FontSelectComponent } from '../../../staff-kit/font-select.component';

/**
 * Shared by all instances on the page, so that no two of them get the same ids.
 */
let count = 0;

/** Colour, typeface and size of a text. */
@Component({
  selector: 'frontend-text-look',
  imports: [FontSelectComponent, FormsModule, InputNumber, Slider, Tooltip],
  template: `
    <div class="line">
      <input
        #picker
        type="color"
        aria-label="Textfarbe"
        pTooltip="Textfarbe"
        [value]="color()"
        (input)="change.emit({ color: picker.value })"
      />
      <label [for]="id + 'font'">Schriftart:</label>
      <frontend-font-select
        class="font"
        [font]="style().fontFamily"
        [inputId]="id + 'font'"
        (fontChange)="change.emit({ fontFamily: $event })"
      />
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
        locale="de-DE"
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
  /**
   * Asks for just these three fields, so the caption of a checkbox fits as well as a full text
   * style.
   */
  readonly style = input.required<Pick<TextStyleRecord, 'color' | 'fontFamily' | 'scale'>>();
  /** What was changed; a size of null when the field was emptied. */
  readonly change = output<{ color: string } | { fontFamily: string } | { scale: number | null }>();

  /**
   * A colour input takes only the form #rrggbb and shows black for anything it can't read, so the
   * stored colour is converted first.
   */
  protected readonly color = computed(() => hexColor(this.style().color));
  /**
   * The first instance gets text-look-0-, which makes text-look-0-font and text-look-0-size. The
   * labels find their fields by these.
   */
  protected readonly id = `text-look-${count++}-`;
}
