/*
 * Holds the text style for tiles along with the switches that say which parts are written. Both
 * are models owned by the parent, and each choice replaces the record through setIn. From the
 * present style a sample is derived, so it follows each change without further calls. The sample
 * depends on the values alone, not on whether they are ticked.
 */
import { ChangeDetectionStrategy, Component, computed, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { InputNumber } from 'primeng/inputnumber';
import { SelectButton } from 'primeng/selectbutton';
import { Slider } from 'primeng/slider';
import { ToggleButton } from 'primeng/togglebutton';
import { Tooltip } from 'primeng/tooltip';
import type { BulkTextStyle, BulkTextSwitches } from '../../../core/boards/bulk-changes';
import { textFormats } from '../../../model/options/text-format-labels';
import { AdvancedColorPickerComponent } from '../../../staff-kit/color-picker/advanced-color-picker.component';
import { FontSelectComponent } from '../../../staff-kit/font-select.component';
import { setIn } from './changing-record';
import { OptionalSettingComponent } from './optional-setting.component';

/** The look of the texts on tiles. */
@Component({
  selector: 'frontend-mpe-text-style-tab',
  imports: [
    AdvancedColorPickerComponent,
    FontSelectComponent,
    FormsModule,
    InputNumber,
    OptionalSettingComponent,
    SelectButton,
    Slider,
    ToggleButton,
    Tooltip,
  ],
  templateUrl: './multi-panel-text-style-tab.component.html',
  styleUrl: './multi-panel-text-style-tab.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MultiPanelTextStyleTabComponent {
  /**
   * Complete at any time, also for parts that aren't ticked; the parent may replace it once the
   * system's own style arrives.
   */
  readonly style = model.required<BulkTextStyle>();
  /**
   * Has keys of its own, such as font and size, which are not the keys of the style.
   */
  readonly activateStyle = model.required<BulkTextSwitches>();

  protected readonly formats = textFormats;
  /**
   * The values are what is stored as position; 'Bottom' is the one set at the start.
   */
  protected readonly positions = [
    { value: 'Top', label: 'Text über Inhalt', icon: 'custom-icon-align-vertical-top' },
    { value: 'Center', label: 'Text mittig', icon: 'custom-icon-align-vertical-center' },
    { value: 'Bottom', label: 'Text unter Inhalt', icon: 'custom-icon-align-vertical-bottom' },
  ];
  /**
   * Translates the style into CSS. Bold with a scale of 1.5 gives the weight 'bold' and the size
   * '1.5em', which is relative to the text around it. The position isn't part of it.
   */
  protected readonly sampleStyle = computed(() => {
    const { bold, italic, underline, color, fontFamily, scale } = this.style();
    return {
      color,
      fontFamily,
      fontWeight: bold ? 'bold' : 'normal',
      fontStyle: italic ? 'italic' : 'normal',
      textDecoration: underline ? 'underline' : 'none',
      fontSize: `${scale}em`,
    };
  });

  /**
   * Key and value belong together by type: scale takes a number, bold a boolean.
   */
  protected set<Key extends keyof BulkTextStyle>(key: Key, value: BulkTextStyle[Key]): void {
    setIn(this.style, key, value);
  }

  /**
   * The style itself stays, so the sample doesn't change with a tick.
   */
  protected switch(key: keyof BulkTextSwitches, isOn: boolean): void {
    setIn(this.activateStyle, key, isOn);
  }
}
