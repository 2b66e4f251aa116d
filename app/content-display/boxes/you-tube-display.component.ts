import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { YtService } from '../../audio/yt.service';
import { BypassSecurityPipe } from '../../core/platform/http/bypass-security.pipe';
import type { YouTubeContent } from '../../model/contents/you-tube-content';
import { loadedFrame } from '../frames/loaded-frame';

/** A clip of the video platform, in the platform's own player. */
@Component({
  selector: 'frontend-yt-display',
  imports: [BypassSecurityPipe],
  template: `
    <iframe
      title="Video"
      width="100%"
      height="100%"
      frameborder="0"
      allow="autoplay; encrypted-media;"
      allowfullscreen
      referrerpolicy="strict-origin-when-cross-origin"
      [id]="content().videoId"
      [src]="address() | bypassSecurity"
      (load)="onLoad($event)"
    ></iframe>
  `,
  styles: `
    :host {
      display: block;
      width: 100%;
      min-height: 0;
      pointer-events: auto;
    }
    iframe {
      display: block;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(click)': 'touch($event)' },
})
export class YouTubeDisplayComponent {
  private readonly ytService = inject(YtService);

  readonly content = input.required<YouTubeContent>();
  /** Further parameters for the player, each with its "&". */
  readonly details = input('');
  /** There a clip is silent and begins anew, as films do: at its end the platform would show others. */
  readonly isOnTile = input(false);
  readonly loaded = output<{ content: YouTubeContent; iframe: HTMLIFrameElement }>();
  /** Somebody touched a clip that has no controls of its own. */
  readonly togglePlayback = output<void>();

  protected readonly address = computed(() => {
    const clip = this.content();
    const address = this.ytService.generateSrc(
      clip.videoId,
      clip.showControls,
      clip.enhancedPrivacyMode,
      clip.autoplay,
      clip.mute || this.isOnTile(),
      clip.forceClosedCaptions,
      clip.closedCaptionsLanguage,
    );
    const details = this.details();
    if (!this.isOnTile()) return address + details;
    const isClip = !/&(list|channel)=/.test(details);
    return `${address}${details}&loop=1${isClip ? `&playlist=${encodeURIComponent(clip.videoId)}` : ''}`;
  });

  protected onLoad(event: Event): void {
    const iframe = loadedFrame(event);
    if (!iframe) return;
    this.loaded.emit({ content: this.content(), iframe });
    // Asks the player to report what it does.
    iframe.contentWindow?.postMessage('{"event":"listening"}', new URL(this.address()).origin);
  }

  protected touch(event: Event): void {
    if (this.content().showControls) return;
    event.stopPropagation();
    this.togglePlayback.emit();
  }
}
