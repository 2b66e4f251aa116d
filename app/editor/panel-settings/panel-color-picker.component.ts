import { ChangeDetectionStrategy, Component, effect, input, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ColorPicker } from 'primeng/colorpicker';
import { InputText } from 'primeng/inputtext';
import { ToggleSwitch } from 'primeng/toggleswitch';
import type { PanelColor } from '../../model/board/panel-color';
import {
  type PanelColorState,
  colorPart,
  isColor,
  isSamePalette,
  isTransparent,
  toggleTransparency,
  whitePalette,
  withColorPart,
  withState,
} from './panel-colors';

/** Has the colours of a tile chosen: at rest, under the pointer and while it is pressed. What it was given stays as it is. */
@Component({
  selector: 'frontend-panel-settings-background-color',
  imports: [ColorPicker, FormsModule, InputText, ToggleSwitch],
  templateUrl: './panel-color-picker.component.html',
  styleUrl: './panel-color-picker.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PanelColorPickerComponent {
  /** What it begins with; white without it. */
  readonly startData = input<PanelColor | null>();
  /** At the start and after each change. */
  readonly colorData = output<PanelColor>();

  protected readonly states: { state: PanelColorState; label: string }[] = [
    { state: 'normal', label: 'Normal' },
    { state: 'hover', label: 'Hover' },
    { state: 'down', label: 'Drücken' },
  ];
  protected readonly palette = signal<PanelColor | undefined>(undefined);
  protected readonly colorPart = colorPart;
  protected readonly isColor = isColor;
  protected readonly isTransparent = isTransparent;

  constructor() {
    effect(() => {
      const start = this.startData();
      untracked(() => {
        const palette = this.palette();
        // Hosts may give back what they have just been told.
        if (!palette || (start && !isSamePalette(start, palette)))
          this.tell(start ? withState(start, 'normal', start.normal) : whitePalette());
      });
    });
  }

  protected choose(palette: PanelColor, state: PanelColorState, color: string): void {
    // Half a colour, while somebody is still typing.
    if (!isColor(color) || color === colorPart(palette[state])) return;
    this.tell(withState(palette, state, withColorPart(palette[state], color)));
  }

  protected toggleTransparency(palette: PanelColor, state: PanelColorState): void {
    this.tell(withState(palette, state, toggleTransparency(palette[state])));
  }

  private tell(palette: PanelColor): void {
    this.palette.set(palette);
    this.colorData.emit(palette);
  }
}
