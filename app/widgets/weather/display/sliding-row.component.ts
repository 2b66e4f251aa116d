import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  NgZone,
  type TemplateRef,
  computed,
  contentChild,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { IconComponent } from '../../../shell/icon/icon.component';

/** Some of many things side by side; a finger, the buttons or the time bring the others. */
@Component({
  selector: 'widget-sliding-row',
  imports: [IconComponent, NgTemplateOutlet],
  templateUrl: './sliding-row.component.html',
  styleUrl: './sliding-row.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[style.--in-view]': 'inView()', '(click)': 'touches.set(touches() + 1)' },
})
export class SlidingRowComponent<T> {
  private readonly zone = inject(NgZone);

  readonly items = input.required<readonly T[]>();
  readonly inView = input(1);
  readonly showButtons = input(true);
  readonly showIndicators = input(true);
  /** Milliseconds until the row moves on by itself, from its end back to the start; 0: never. */
  readonly interval = input(0);

  protected readonly item = contentChild.required<TemplateRef<{ $implicit: T }>>('item');
  /** The first thing in view, counted from 0. */
  protected readonly position = signal(0);
  protected readonly positions = computed(() =>
    Array.from({ length: Math.max(0, this.items().length - this.inView()) + 1 }, (_, index) => index),
  );

  /** Since the row has moved. What somebody has touched is being talked about, and stays for longer. */
  protected readonly touches = linkedSignal<number, number>({ source: this.position, computation: () => 0 });

  private readonly row = viewChild.required<ElementRef<HTMLElement>>('row');
  private hasSlid = false;

  constructor() {
    effect((onCleanup) => {
      const next = (this.position() + 1) % this.positions().length;
      if (!this.interval() || next === this.position()) return;
      const wait = this.touches() ? 3 * this.interval() : this.interval();
      // A finger may hold the row back: then it tries again.
      const timer = this.zone.runOutsideAngular(() => setInterval(() => this.slideTo(next), wait));
      onCleanup(() => clearInterval(timer));
    });
  }

  protected slideTo(position: number): void {
    const row = this.row().nativeElement;
    row.scrollTo({ left: position * this.stepOf(row) });
  }

  protected follow(): void {
    const row = this.row().nativeElement;
    this.hasSlid = true;
    this.position.set(Math.min(this.positions().length - 1, Math.round(row.scrollLeft / this.stepOf(row))));
  }

  protected touch(): void {
    this.hasSlid = false;
  }

  /** A page turns when a finger sweeps over it, but this one has moved the row. */
  protected lift(event: Event): void {
    if (this.hasSlid) event.stopPropagation();
  }

  private stepOf(row: HTMLElement): number {
    return row.scrollWidth / this.items().length;
  }
}
