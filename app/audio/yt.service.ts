import { Injectable, inject } from '@angular/core';
import { AppConfigService } from '../core/platform/config/app-config.service';

const platform = 'https://www.youtube.com';
/** The platform's player that keeps no record of its viewers. */
const privatePlatform = 'https://www.youtube-nocookie.com';
const shortLinks = 'youtu.be/';

/** Parts of links that a clip's id follows. */
const markers = String.raw`youtu\.be/|v/|u/\w/|embed/|shorts/|youtube\.com/live/|watch\?v=|&v=`;
const link = new RegExp(markers);
const linkWithId = new RegExp(String.raw`^[^]*(?:${markers})([^#&?]*)`);
const clipId = /^[\w-]{11}$/;

/** Reads links to clips of the video platform and embeds its player. */
@Injectable({ providedIn: 'root' })
export class YtService {
  private readonly appConfigService = inject(AppConfigService);

  detectYTLink(url: string): boolean {
    return link.test(url);
  }

  /** The empty text when the link names no clip. */
  getYTVideoId(url: string): string {
    const id = linkWithId.exec(url)?.[1] ?? '';
    return clipId.test(id) ? id : '';
  }

  getUrlFromVideoId(videoId: string): string {
    return `https://${shortLinks}${videoId}`;
  }

  /** The address of the platform's player for the clip. */
  generateSrc(
    videoId: string,
    showControls: boolean,
    enhancedPrivacyMode = false,
    autoplay = false,
    mute = false,
    forceClosedCaptions = false,
    closedCaptionsLanguage?: string,
  ): string {
    const query = new URLSearchParams({ enablejsapi: '1', rel: '0' });
    if (!showControls) query.set('controls', '0');
    if (autoplay) query.set('autoplay', '1');
    if (mute) query.set('mute', '1');
    if (forceClosedCaptions) query.set('cc_load_policy', '1');
    if (closedCaptionsLanguage) query.set('cc_lang_pref', closedCaptionsLanguage);
    query.set('playsinline', '1'); // iPhones would fill the screen with it, and with it the page's own way out
    return `${this.getHost(enhancedPrivacyMode)}/embed/${encodeURIComponent(videoId)}?${query}`;
  }

  /** An HTML document's part with the player of the linked clip; the empty text when the link names none. */
  generateEmbed(
    url: string,
    showControls: boolean,
    enhancedPrivacyMode = false,
    autoplay = false,
    mute = false,
    forceClosedCaptions = false,
    closedCaptionsLanguage?: string,
  ): string {
    const videoId = this.getYTVideoId(url);
    if (!videoId) return '';
    const src = this.generateSrc(
      videoId,
      showControls,
      enhancedPrivacyMode,
      autoplay,
      mute,
      forceClosedCaptions,
      closedCaptionsLanguage,
    ).replaceAll('&', '&amp;');
    return (
      `<iframe id="yt-iframe" width="100%" height="100%" frameborder="0" allow="autoplay; encrypted-media;" allowfullscreen src="${src}"></iframe>` +
      this.generateScriptSnippet(showControls, enhancedPrivacyMode)
    );
  }

  /** Passes messages on between the page and the player inside the document. */
  generateScriptSnippet(showControls: boolean, enhancedPrivacyMode = false): string {
    return `<script>
const player = document.getElementById('yt-iframe');
window.parent.postMessage('${showControls ? 'yt-iframe-with-controls' : 'yt-iframe'}', '*');
player.addEventListener('load', () => player.contentWindow.postMessage('{"event":"listening"}', '*'));
window.addEventListener('message', (event) => {
  if (event.origin !== '${this.getHost(enhancedPrivacyMode)}') {
    player.contentWindow.postMessage(event.data, '*');
    return;
  }
  window.parent.postMessage(event.data, '*');
  try {
    // The player lost the page's address on its way; it finds it when the document loads again.
    if (JSON.parse(event.data).info === 153) setTimeout(() => location.reload(), 1000);
  } catch {}
});
</script>`;
  }

  /** Of the platform's players. */
  get origins(): string[] {
    return [this.getHost(false), this.getHost(true)];
  }

  private getHost(enhancedPrivacyMode: boolean): string {
    const { videoPlatformUrl } = this.appConfigService.getAppConfig();
    if (videoPlatformUrl) return new URL(videoPlatformUrl).origin;
    return enhancedPrivacyMode ? privatePlatform : platform;
  }
}
