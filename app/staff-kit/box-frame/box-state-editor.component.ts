/*
 * Edits one look of a box by writing into the record that the owner passed in, while the corner
 * radius, which both looks share, has an output of its own. Signals don't notice a write inside an
 * object, so each change also raises a counter. `look` depends on that counter and copies the
 * record anew, and the preview style, icon placement, opacity and border colour derive from the
 * copy. An edit that goes round `change` would reach the record but not what is shown.
 */
import { ChangeDetectionStrategy, Component, computed, input, linkedSignal, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { ColorPicker } from 'primeng/colorpicker';
import { Popover } from 'primeng/popover';
import { SelectButton } from 'primeng/selectbutton';
import { Slider } from 'primeng/slider';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { Tooltip } from 'primeng/tooltip';
import type { AudioIconPosition, BoxedContentStateStyle } from '../../model/boxed-contents/boxed-content-style';
import { audioIconPlacement, boxCss } from '../../model/boxed-contents/box-frame';

const TRANSPARENT = 'transparent';

/** One of the two looks of a box: at rest, or while it plays. The record is changed in place. */
@Component({
  selector: 'frontend-box-state-editor',
  imports: [Button, ColorPicker, FormsModule, Popover, SelectButton, Slider, ToggleSwitch, Tooltip],
  templateUrl: './box-state-editor.component.html',
  styleUrl: './box-state-editor.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BoxStateEditorComponent {
  /**
   * Has to be writable: on a frozen record, Object.assign in `change` would throw.
   */
  readonly state = input.required<BoxedContentStateStyle>();
  /** 0 to 50; one for both looks. */
  readonly borderRadius = input.required<number>();
  readonly hasBorderRadius = input(false);
  readonly disabled = input(false);
  /**
   * This class never stores the radius; the new number shows once the owner passes it back through
   * `borderRadius`.
   */
  readonly borderRadiusChange = output<number>();

  protected readonly borderStyles = [
    { label: 'Linie', value: 'solid' },
    { label: 'Punkte', value: 'dotted' },
  ];
  protected readonly iconPositions: { value: AudioIconPosition; label: string; arrow: string }[] = [
    { value: 'top-left', label: 'Oben links', arrow: '↖' },
    { value: 'top-center', label: 'Oben mittig', arrow: '↑' },
    { value: 'top-right', label: 'Oben rechts', arrow: '↗' },
    { value: 'center-left', label: 'Mittig links', arrow: '←' },
    { value: 'center', label: 'Mittig', arrow: '↔' },
    { value: 'center-right', label: 'Mittig rechts', arrow: '→' },
    { value: 'bottom-left', label: 'Unten links', arrow: '↙' },
    { value: 'bottom-center', label: 'Unten mittig', arrow: '↓' },
    { value: 'bottom-right', label: 'Unten rechts', arrow: '↘' },
  ];

  private readonly changes = signal(0);
  /**
   * The counter is read only to depend on it. The spread matters as well: the same object again
   * would count as unchanged, and nothing derived from it would be computed anew.
   */
  protected readonly look = computed(() => (this.changes(), { ...this.state() }));
  protected readonly css = computed(() => boxCss(this.look(), this.borderRadius()));
  protected readonly iconPlacement = computed(() => audioIconPlacement(this.look()));
  /**
   * Whole percent, since the product is often not exact: 0.29 * 100 gives 28.999999999999996,
   * which becomes 29.
   */
  protected readonly opacity = computed(() => Math.round(this.look().backgroundOpacity * 100));
  protected readonly isTransparent = computed(() => this.look().borderColor === TRANSPARENT);
  /** Also while the border is transparent: what it will get back. */
  protected readonly borderColor = linkedSignal<BoxedContentStateStyle, string>({
    source: this.look,
    // Turning transparent keeps the colour computed last: "#123456" stays "#123456". Being lazy,
    // it remembers only colours that were read while they applied. Without an earlier one, the
    // grey steps in.
    computation: ({ borderColor }, previous) => (borderColor === TRANSPARENT ? (previous?.value ?? '#808080') : borderColor),
  });

  protected change(changes: Partial<BoxedContentStateStyle>): void {
    // The owner's record has the new values at once, but signals of the owner are not told.
    Object.assign(this.state(), changes);
    this.changes.update((count) => count + 1);
  }

  protected toggleBorder(): void {
    // Both signals are read before the record changes. From "#123456", the first press stores
    // "transparent" and the second stores "#123456" again.
    this.change({ borderColor: this.isTransparent() ? this.borderColor() : TRANSPARENT });
  }
}
