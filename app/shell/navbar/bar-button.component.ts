import { ChangeDetectionStrategy, Component, booleanAttribute, input } from '@angular/core';
import { IconComponent } from '../icon/icon.component';

/** A button of the navigation bar: a large icon and a word or two. Listen to its `click`. */
@Component({
  selector: 'frontend-bar-button',
  imports: [IconComponent],
  template: `
    <button
      type="button"
      [class.active]="active()"
      [attr.aria-disabled]="disabled() || null"
      [attr.aria-label]="hint() || label()"
      [attr.aria-pressed]="active() ?? null"
      [attr.title]="hint() || label()"
      (click)="sift($event)"
    >
      <frontend-icon [name]="icon()" [size]="size()" [color]="active() ? 'white' : 'dadez-blue'" hoverColor="black" />
      @if (label()) {
        <span class="label">{{ label() }}</span>
      }
      @if (badge()) {
        <span class="badge">{{ badge() }}</span>
      }
    </button>
  `,
  styleUrl: './bar-button.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  // A press on a disabled button must not reach the screen either.
  host: { '[class.disabled]': 'disabled()' },
})
export class BarButtonComponent {
  readonly icon = input.required<string>();
  /** Shown below the icon where there is room, else read out and shown under the pointer. */
  readonly label = input('');
  /** Read out and shown under the pointer, where the label alone says too little. */
  readonly hint = input('');
  /** Whether what the button switches is on; absent for buttons that switch nothing. */
  readonly active = input<boolean>();
  readonly disabled = input(false, { transform: booleanAttribute });
  /** A number of things; 0 shows none. */
  readonly badge = input(0);
  /** Edge length of the icon in pixels. */
  readonly size = input(60);

  /** A button that rests for a moment keeps the focus, so presses are dropped here. */
  protected sift(click: Event): void {
    if (this.disabled()) click.stopPropagation();
  }
}
