/*
 * Lays a card over the middle of the screen with a line for each running work and a bar for each
 * count under way. Both come as signals from EditorProgress; bars works out the finished part,
 * which the template passes to the styles as --part for the width of the blue. Without lines and
 * bars there is no card, and clicks go through to what lies below.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { EditorProgress } from './editor-progress';

/** Says what is being made while people go on editing. */
@Component({
  selector: 'frontend-editor-progress',
  template: `
    @if (progress.texts().length || bars().length) {
      <div class="card" role="status">
        @for (text of progress.texts(); track $index) {
          <p>{{ text }}</p>
        }
        @for (bar of bars(); track bar.text) {
          <p class="bar" [class.filled]="bar.part > 0.5" [style.--part]="bar.part">{{ bar.finished }}/{{ bar.total }} {{ bar.text }}</p>
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: grid;
      position: fixed;
      inset: 0;
      z-index: var(--layer-overlay);
      pointer-events: none;
      place-items: center;
    }
    .card {
      display: flex;
      flex-direction: column;
      gap: var(--space);
      min-width: min(24rem, 90vw);
      padding: var(--space-3);
      border-radius: var(--radius-tile);
      background: var(--surface);
      box-shadow: var(--shadow);
      text-align: center;
      /* Not for what is done at once. */
      animation: appear 0.1s 0.2s both;
    }
    @keyframes appear {
      from {
        opacity: 0;
      }
    }
    .bar {
      padding: var(--space);
      border-radius: var(--radius);
      background: linear-gradient(to right, var(--dadez-blue) calc(100% * var(--part)), var(--surface-muted) 0);
    }
    .filled {
      color: var(--text-on-blue);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditorProgressComponent {
  protected readonly progress = inject(EditorProgress);

  /**
   * A total of 0 leaves the bar out, which also avoids dividing by it. With 3 of 4 finished, part
   * is 0.75: blue covers 75 % and the text takes its colour for blue ground, as it does above one
   * half.
   */
  protected readonly bars = computed(() =>
    [
      { text: 'Textboxen versprachlicht', ...this.progress.textToSpeechProgress() },
      { text: 'Seiten versprachlicht', ...this.progress.pdfVoiceoverProgress() },
    ]
      .filter(({ total }) => total > 0)
      .map((bar) => ({ ...bar, part: bar.finished / bar.total })),
  );
}
