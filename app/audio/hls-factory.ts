import Hls, { Events } from 'hls.js';

/** Makes players of streamed videos. To be imported on first use only: the player is large. */
export class HlsFactory {
  /** @param getToken the access token for a request to this address, nothing for foreign ones */
  static create(getToken: (url: string) => string | undefined): Hls {
    return new Hls({
      // Terminals play for weeks; what has been seen needn't stay.
      backBufferLength: 30,
      xhrSetup: (request, url) => {
        const token = getToken(url);
        if (!token) return;
        request.open('GET', url);
        request.setRequestHeader('Authorization', `Bearer ${token}`);
      },
    });
  }

  /** Shows the stream in the element, which also hears of the player's failures, as of its own. */
  static connect(player: Hls, element: HTMLVideoElement, manifestUrl: string): void {
    player.on(Events.ERROR, (_event, { fatal, details }) => {
      if (!fatal) return;
      console.error(`The video ${manifestUrl} can't be played: ${details}`);
      element.dispatchEvent(new Event('error'));
    });
    player.loadSource(manifestUrl);
    player.attachMedia(element);
  }
}
