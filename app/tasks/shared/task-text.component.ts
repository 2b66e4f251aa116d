/*
 * Shows a task's question as a button that plays the question's audio when it is pressed. Without
 * audio the button stays where it is, but it leaves the tab order, is announced as disabled and
 * does nothing on a click. The text takes its font size from the host, and projected content
 * follows it inside the same styled span.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { AudioService } from '../../core/media/sound/audio.service';
import { ReachableDirective } from '../../interaction/reachable.directive';
import type { AudioContent } from '../../model/contents/audio-content';
import type { TextContent } from '../../model/contents/text-content';
import { IconComponent } from '../../shell/icon/icon.component';
import { isOnlyHeard } from './item-content';

/** What a picture task asks; a touch reads it out, also where nothing is written. Its host gives it a size. */
@Component({
  selector: 'frontend-task-text',
  imports: [IconComponent, ReachableDirective],
  template: `
    @let look = content()?.style;
    <button
      type="button"
      [reachable]="isPassedBy() ? undefined : content()?.text?.trim() || (audioContent() ? 'Aufgabe' : undefined)"
      [reachableSound]="audioContent()"
      [attr.aria-disabled]="!audioContent() || null"
      [tabindex]="audioContent() ? 0 : -1"
      (click)="playAudio()"
    >
      @if (isOnlyHeard()) {
        <frontend-icon name="volume_up" [size]="48" />
        <span class="visually-hidden">Aufgabe anhören</span>
      }
      <span
        [style.font-family]="look?.fontFamily"
        [style.color]="look?.color"
        [style.font-weight]="look?.bold ? 'bold' : null"
        [style.font-style]="look?.italic ? 'italic' : null"
        [style.text-decoration]="look?.underline ? 'underline' : null"
        >{{ content()?.text }}<ng-content
      /></span>
    </button>
  `,
  styles: `
    :host {
      display: grid;
      flex: none;
      line-height: 1.15;
    }
    button {
      display: grid;
      place-items: center;
      min-height: var(--target);
      font-size: inherit;
      line-height: inherit;
      text-align: center;
      white-space: pre-wrap;
      overflow-wrap: anywhere;
    }
    [aria-disabled] {
      cursor: default;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TaskTextComponent {
  private readonly audioService = inject(AudioService);

  /**
   * Required, yet it may be undefined: a task can come with audio alone, and then the span has
   * neither text nor styles of its own.
   */
  readonly content = input.required<TextContent | undefined>();
  readonly audioContent = input<AudioContent>();
  /** Switches don't lead here. */
  readonly isPassedBy = input(false);

  /**
   * Decides whether the loudspeaker icon and its hidden label stand in for the text.
   */
  protected readonly isOnlyHeard = computed(() => isOnlyHeard({ textContent: this.content(), audioContent: this.audioContent() }));

  protected playAudio(): void {
    // `aria-disabled` only announces the state and lets clicks through, unlike `disabled`, so this
    // check is what makes a press without audio harmless.
    const audioContent = this.audioContent();
    if (audioContent) void this.audioService.playAudioContent(audioContent);
  }
}
