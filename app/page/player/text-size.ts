import { Injectable, computed, inject, signal } from '@angular/core';
import { PageState } from './page-state';

/** The slider that makes a page's texts larger or smaller. */
@Injectable()
export class TextSize {
  private readonly state = inject(PageState);

  /** What somebody has chosen for all pages; absent while each has the size that its author gave it. */
  private readonly chosen = signal<number | undefined>(undefined);
  readonly fontSizeSliderused = computed(() => this.chosen() !== undefined);
  /** 1 is the normal size. */
  readonly fontSizeSliderScale = computed(
    () => this.chosen() ?? this.state.page()?.layoutContent.cells[0]?.content.textContents[0]?.style.scale ?? 1,
  );
  /** Percent. */
  readonly displayedfontSize = computed(() => Math.round(this.fontSizeSliderScale() * 100));

  change(scale: number): void {
    this.chosen.set(scale);
  }

  reset(): void {
    this.chosen.set(undefined);
  }
}
