import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

/** A ring that fills clockwise from the top. It takes the size of its surroundings. */
@Component({
  selector: 'ui-progress-circle',
  template: '<div class="centre" [style.background]="centerColor()"></div><div class="ring" [style.background]="ring()"></div>',
  styles: `
    :host {
      display: grid;
      place-items: center;
      width: 100%;
      height: 100%;
      container-type: size;
    }
    div {
      grid-area: 1 / 1;
      width: var(--diameter);
      height: var(--diameter);
      border-radius: var(--radius-round);
    }
    .centre {
      --diameter: calc(100cqmin - 15px);
    }
    .ring {
      --diameter: 100cqmin;
      /* Open in the middle, for what lies below a transparent centre. */
      mask: radial-gradient(closest-side, transparent calc(100% - 7.5px), #000 0);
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
