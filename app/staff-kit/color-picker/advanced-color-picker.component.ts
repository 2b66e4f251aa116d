/*
 * Keeps two values apart: the owner's colour, and the text in the field, which may be unfinished.
 * Typing and picking both go through `updateColor`, which always updates the text but emits only
 * whole codes. Leaving the field or pressing Enter first expands short forms. The palette follows
 * the owner's colour, so it stays put while a code is incomplete.
 */
import { ChangeDetectionStrategy, Component, type OnInit, booleanAttribute, computed, input, linkedSignal, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ColorPicker } from 'primeng/colorpicker';
import { InputText } from 'primeng/inputtext';
import { completedColor, isCompleteColor, normalisedColor } from './hex-color';

/**
 * "#" is missing because `normalisedColor` puts it in front by itself.
 */
const ACCEPTED_KEYS = '0123456789abcdefABCDEF';

/**
 * One colour, picked from a palette or typed: `<ui-advanced-color-picker label="Farbe" [(color)]="color" />`.
 * Only complete codes are handed out, since boards follow each change at once.
 */
@Component({
  selector: 'ui-advanced-color-picker',
  imports: [ColorPicker, FormsModule, InputText],
  template: `
    <p-colorpicker
      appendTo="body"
      [disabled]="disabled()"
      [ngModel]="opaqueColor()"
      [attr.aria-label]="label()"
      (ngModelChange)="updateColor($event)"
    />
    <input
      #code
      pInputText
      maxlength="9"
      autocomplete="off"
      spellcheck="false"
      [attr.aria-label]="label() + ' (Farbcode)'"
      [attr.aria-invalid]="!isComplete()"
      [disabled]="disabled()"
      [value]="text()"
      (focus)="code.select()"
      (keydown)="checkValid($event)"
      (keydown.enter)="fixColor()"
      (input)="updateColor(code.value)"
      (blur)="fixColor()"
    />
  `,
  styleUrl: './advanced-color-picker.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AdvancedColorPickerComponent implements OnInit {
  /** "#" and 6 or 8 digits. */
  readonly color = input.required<string>();
  readonly disabled = input(false, { transform: booleanAttribute });
  /** What the colour is for; read out. */
  readonly label = input('Farbe');
  readonly colorChange = output<string>();

  /** Follows the owner's colour, and whoever types. */
  protected readonly text = linkedSignal(() => this.color());
  protected readonly isComplete = computed(() => isCompleteColor(this.text()));
  /** The palette knows no transparency. */
  protected readonly opaqueColor = computed(() => normalisedColor(this.color()).slice(0, 7));

  ngOnInit(): void {
    // Required inputs can't be read in the constructor yet. "FFAA00" is handed back as "#ffaa00";
    // a colour already in that form emits nothing.
    if (normalisedColor(this.color()) !== this.color()) this.updateColor(this.color());
  }

  protected updateColor(text: string): void {
    const color = normalisedColor(text);
    // Set in any case, so that typing "1a" shows "#1a". Going on from "#ff0000" to "#ff0000bf",
    // the owner hears nothing at seven digits and gets the new colour at eight.
    this.text.set(color);
    if (isCompleteColor(color)) this.colorChange.emit(color);
  }

  protected fixColor(): void {
    const color = completedColor(this.text());
    // "#1af" goes on as "#11aaff", while "#12345" comes back unchanged. The comparison also keeps
    // Enter followed by leaving the field from emitting twice.
    if (color !== this.text()) this.updateColor(color);
  }

  protected checkValid(event: KeyboardEvent): void {
    // Keys such as "Backspace" or "Tab" have names longer than one character and pass, as do
    // shortcuts with Ctrl or Cmd.
    const isPrintable = event.key.length === 1 && !event.ctrlKey && !event.metaKey;
    if (isPrintable && !ACCEPTED_KEYS.includes(event.key)) event.preventDefault();
  }
}
