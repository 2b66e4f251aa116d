/*
 * Turns the panel display of one question into a button that plays its recording. The same
 * computed name serves screen readers and `reachable`, and click, Enter and Space lead to one
 * method.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { AudioService } from '../../core/media/sound/audio.service';
import { ReachableDirective } from '../../interaction/reachable.directive';
import type { QuestionContent } from '../../model/contents/question-content';
import { itemName } from './item-content';
import { SimpleCommonContentPanelDisplayComponent } from './simple-common-content-panel-display.component';

/** What is asked, above its answers. Touched, or reached by keys or a switch, it says what was recorded. */
@Component({
  selector: 'frontend-question-tile',
  imports: [ReachableDirective, SimpleCommonContentPanelDisplayComponent],
  template: `
    <dadez-ui-simple-common-content-panel-display
      role="button"
      tabindex="0"
      [attr.aria-label]="name()"
      [reachable]="isPassedBy() ? undefined : name()"
      [reachableSound]="question().audioContent"
      [content]="question()"
      (click)="play()"
      (keydown.enter)="play()"
      (keydown.space)="$event.preventDefault(); play()"
    />
  `,
  styles: `
    :host {
      display: grid;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QuestionTileComponent {
  private readonly audioService = inject(AudioService);

  readonly question = input.required<QuestionContent>();
  /** Switches don't lead here. */
  readonly isPassedBy = input(false);

  protected readonly name = computed(() => itemName(this.question(), 'Frage'));

  /**
   * A role and a tabindex don't make the browser turn keys into clicks, as it does for a real
   * button, so the template binds Enter and Space itself and keeps Space from scrolling the page.
   * A question without a recording stays silent.
   */
  protected play(): void {
    const { audioContent } = this.question();
    if (audioContent) void this.audioService.playAudioContent(audioContent);
  }
}
