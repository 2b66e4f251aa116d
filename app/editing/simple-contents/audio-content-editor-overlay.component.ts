/*
 * Offers the tools for one sound and passes the chosen one on as a request. Nothing is played or
 * removed here: that is left to whoever listens to the output, and opening and closing goes
 * through the manager that is handed in.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { OverlayBaseComponent } from '../../shell/overlays/overlay-base.component';
import type { OverlayManager } from '../../shell/overlays/overlay-manager';
import { type AudioRequest, type Tool, audioSources } from './requests';
import { ToolbarComponent } from './toolbar.component';

const stop: Tool<AudioRequest> = { action: 'stop', label: 'Stop', icon: 'custom-icon-stop' };
const play: Tool<AudioRequest> = { action: 'play', label: 'Abspielen', icon: 'custom-icon-play' };
const remove: Tool<AudioRequest> = { action: 'remove', label: 'Audio entfernen', icon: 'custom-icon-delete' };

/** Hears, replaces and removes a sound. */
@Component({
  selector: 'dadez-ui-audio-content-editor-overlay',
  imports: [OverlayBaseComponent, ToolbarComponent],
  template: `
    <frontend-overlay-base [manager]="manager()">
      <frontend-toolbar [tools]="tools()" (use)="action.emit($event.action)" />
    </frontend-overlay-base>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AudioContentEditorOverlayComponent {
  readonly manager = input.required<OverlayManager>();
  readonly isPlaying = input.required<boolean>();
  readonly action = output<AudioRequest>();

  /**
   * The sources come first and removal last, with one of the two playback tools between them. When
   * isPlaying turns true, the row is computed anew and ends in stop, remove instead of play,
   * remove.
   */
  protected readonly tools = computed(() => [...audioSources, this.isPlaying() ? stop : play, remove]);
}
