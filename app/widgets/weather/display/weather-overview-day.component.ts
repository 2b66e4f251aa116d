import { ChangeDetectionStrategy, Component, type ElementRef, afterRenderEffect, inject, input, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FontService } from '../../../core/platform/browser/font.service';
import type { ImageSet } from '../../image-sets/image-set';
import type { WeatherDay } from '../weather-data';
import { hostSize } from '../../../core/platform/browser/host-size';

/** Pixels. A name that would be smaller stands on two lines. */
const LEGIBLE = 12;

/** A day as a whole, and below it its morning, noon and evening. */
@Component({
  selector: 'widget-overview-weather-day',
  templateUrl: './weather-overview-day.component.html',
  styleUrl: './weather-overview-day.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WeatherOverviewDayComponent {
  private readonly fontService = inject(FontService);
  private readonly size = hostSize();
  private readonly typeface = toSignal(this.fontService.typefaceLoaded$);

  readonly weatherDay = input.required<WeatherDay>();
  readonly iconSet = input<ImageSet>();
  /** Its name. */
  readonly location = input.required<string>();

  private readonly place = viewChild.required<ElementRef<HTMLElement>>('place');

  constructor() {
    afterRenderEffect(() => {
      this.size();
      this.typeface();
      this.fitPlace(this.place().nativeElement, this.location());
    });
  }

  private fitPlace(box: HTMLElement, name: string): void {
    const { fontWeight, fontFamily } = getComputedStyle(box);
    const largest = 2 * parseFloat(getComputedStyle(document.documentElement).fontSize);
    // On low tiles there has to be room for the day below it.
    let size = Math.max(LEGIBLE, Math.min(largest, this.size().height / 3));
    const isTooWide = () => this.fontService.getTextWidth(name, fontWeight, size, fontFamily) > box.clientWidth;
    while (size > LEGIBLE && isTooWide()) size--;
    box.style.fontSize = `${size}px`;
    box.classList.toggle('wrapped', isTooWide());
  }
}
