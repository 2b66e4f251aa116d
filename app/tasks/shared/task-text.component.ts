import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { AudioService } from '../../core/media/sound/audio.service';
import type { AudioContent } from '../../model/contents/audio-content';
import type { TextContent } from '../../model/contents/text-content';

/** What a picture task asks; a touch reads it out. Its host gives it a size. */
@Component({
  selector: 'frontend-task-text',
  template: `
    <button type="button" [disabled]="!audioContent()" (click)="playAudio()">
      <span
        [style.font-family]="content().style.fontFamily"
        [style.color]="content().style.color"
        [style.font-weight]="content().style.bold ? 'bold' : null"
        [style.font-style]="content().style.italic ? 'italic' : null"
        [style.text-decoration]="content().style.underline ? 'underline' : null"
        >{{ content().text }}<ng-content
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
    button:disabled {
      opacity: 1;
      cursor: default;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TaskTextComponent {
  private readonly audioService = inject(AudioService);

  readonly content = input.required<TextContent>();
  readonly audioContent = input<AudioContent>();

  protected playAudio(): void {
    const audioContent = this.audioContent();
    if (audioContent) void this.audioService.playAudioContent(audioContent);
  }
}
