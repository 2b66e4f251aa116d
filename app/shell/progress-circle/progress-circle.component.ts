import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

/** A ring that fills clockwise from the top. It takes the size of its surroundings. */
@Component({
  selector: 'ui-progress-circle',
  template: '<div class="ring" [style.background]="ring()"><div class="centre" [style.background]="centerColor()"></div></div>',
  styles: `
    :host {
      display: block;
      width: 100%;
      height: 100%;
    }
    .ring {
      display: grid;
      place-items: center;
      width: 100%;
      height: 100%;
      border-radius: var(--radius-round);
    }
    .centre {
      width: calc(100% - 15px);
      height: calc(100% - 15px);
      border-radius: inherit;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProgressCircleComponent {
  readonly min = input(0);
  readonly max = input(100);
  readonly value = input.required<number>();
  readonly progressColor = input('#0f70b7');
  readonly progressBackgroundColor = input('transparent');
  readonly centerColor = input('white');

  protected readonly ring = computed(() => {
    const [min, max] = [this.min(), this.max()];
    const filled = (Math.min(Math.max(this.value(), min), max) - min) / (max - min);
    return `conic-gradient(${this.progressColor()} ${filled * 360}deg, ${this.progressBackgroundColor()} 0)`;
  });
}
