/*
 * Turns a meter's items into a list of readable sizes and a bar of coloured pieces. Both are drawn
 * from the same computed list, so they change together when the input does. The bar is hidden from
 * screen readers, as the list already says the same in words.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { FormatService } from '../../core/media/files/format.service';
import type { StorageMeter } from './storage-meters';

/** How a number of bytes is made up: a line for each part, and all of them in one bar. */
@Component({
  selector: 'frontend-storage-meter',
  template: `
    <ul>
      @for (item of items(); track item.label) {
        <li
          ><i [style.background]="item.color"></i>{{ item.label }}<span>{{ item.size }}</span></li
        >
      }
    </ul>
    <div class="bar" aria-hidden="true">
      @for (item of items(); track item.label) {
        <i [style.background]="item.color" [style.width.%]="item.percent"></i>
      }
    </div>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-2);
    }
    ul {
      display: grid;
      gap: var(--space-half);
      width: min(100%, 20rem);
      list-style: none;
    }
    li {
      display: flex;
      align-items: center;
      gap: var(--space);
    }
    li i {
      width: 1rem;
      height: 1rem;
      border-radius: var(--radius-round);
    }
    span {
      margin-left: auto;
      font-variant-numeric: tabular-nums;
    }
    .bar {
      display: flex;
      height: 1rem;
      overflow: hidden;
      border-radius: var(--radius);
      background: var(--surface-muted);
      box-shadow: inset 0 0 0 1px var(--line);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StorageMeterComponent {
  private readonly formatService = inject(FormatService);

  readonly meter = input.required<StorageMeter>();

  protected readonly items = computed(() => {
    const { items, scale } = this.meter();
    // The scale stands for the full width: 25 of 100 bytes give 25 percent. When the items don't
    // add up to the scale, the rest of the bar shows its background. The scale mustn't be zero, or
    // the division gives no usable width; storageMeters keeps it above that.
    return items.map((item) => ({ ...item, size: this.formatService.formatBytes(item.value), percent: (item.value / scale) * 100 }));
  });
}
