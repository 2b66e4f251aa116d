/*
 * Displays a text's look and reports each wish as a partial style with a single property. It keeps
 * no state: buttons, colour and font follow the look that comes in, so a change is visible only
 * after the holder has merged it and passed the result back. The colour field reports on every
 * input event, which can mean many changes while somebody is still picking.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import type { TextStyle } from '../../model/contents/text-content';
import { type TextFormatLabels, textFormats } from '../../model/options/text-format-labels';
import { hexColor } from '../../staff-kit/color-picker/hex-color';
import { FontSelectComponent } from '../../staff-kit/font-select.component';

/** How a text looks; its size follows from its place. */
@Component({
  selector: 'frontend-text-style-tools',
  imports: [Button, FontSelectComponent, Tooltip],
  template: `
    @for (format of formats; track format.key) {
      <p-button
        severity="secondary"
        [ariaLabel]="format.tooltip"
        [attr.aria-pressed]="look()[format.key]"
        [label]="format.label"
        [outlined]="!look()[format.key]"
        [pTooltip]="format.tooltip"
        (onClick)="toggle(format.key)"
      />
    }
    <input
      #picker
      type="color"
      aria-label="Schriftfarbe"
      pTooltip="Schriftfarbe"
      [value]="color()"
      (input)="lookChange.emit({ color: picker.value })"
    />
    <frontend-font-select pTooltip="Schriftart" [font]="look().fontFamily" (fontChange)="lookChange.emit({ fontFamily: $event })" />
  `,
  styles: `
    :host {
      display: contents;
    }
    input {
      width: var(--target);
      height: var(--target);
      padding: 4px;
      border: 1px solid var(--outline);
      border-radius: var(--radius);
      background: none;
      cursor: pointer;
    }
    frontend-font-select {
      flex: 1;
      min-width: 12rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextStyleToolsComponent {
  readonly look = input.required<TextStyle>();
  /** What is to be different. */
  readonly lookChange = output<Partial<TextStyle>>();

  protected readonly formats = textFormats;
  /**
   * The browser's colour field expects a value such as #ff8800, so the stored colour goes through
   * hexColor before it is bound.
   */
  protected readonly color = computed(() => hexColor(this.look().color));

  /**
   * The computed key sends just the one format. One that was never set is undefined and becomes
   * true on the first press; the next press, with the new look in place, sends false.
   */
  protected toggle(format: keyof typeof TextFormatLabels): void {
    this.lookChange.emit({ [format]: !this.look()[format] });
  }
}
