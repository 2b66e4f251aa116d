/*
 * Checks how an exercise's settings are rewritten, its scripts loaded and its clip's player
 * followed and commanded. The tests play the part of browser and player: they dispatch load, error
 * and message events themselves, then look at script tags, playback status and posted commands.
 * All of them share one document, so what a test adds has to be removed again.
 */
import { TestBed } from '@angular/core/testing';
import { H5pHttpService } from '../../core/platform/http/h5p-http.service';
import { AudioStatus } from '../../model/options/audio-status';
import { H5pClip } from './h5p-clip';
import { H5pFiles } from './h5p-files';
import { withPlaySettings } from './play-settings';

describe('exercises', () => {
  // Each replacement changes only the first match that is left. Three entries name
  // confirmCheckDialog, so of four only the last stays true. In the second row b keeps its 50,
  // since the pattern needs the name minimumLength before the number.
  it.each([
    ['"confirmCheckDialog":true,'.repeat(4), '"confirmCheckDialog":false,'.repeat(3) + '"confirmCheckDialog":true,'],
    ['{"a":1,"minimumLength":50,"autoCheck":true,"b":50}', '{"a":1,"minimumLength":0,"autoCheck":false,"b":50}'],
  ])('ask nobody whether he is sure: %s', (jsonContent, changed) => expect(withPlaySettings(jsonContent)).toBe(changed));

  describe('load their scripts', () => {
    const setup = () => {
      TestBed.configureTestingModule({ providers: [{ provide: H5pHttpService, useValue: { getUrl: () => 'http://h5p/service/' } }] });
      return TestBed.inject(H5pFiles);
    };
    const scripts = () => [...document.querySelectorAll<HTMLScriptElement>('script[data-h5p-src]')];
    afterEach(() => scripts().forEach((script) => script.remove()));

    it('from the H5P service only', async () => {
      const files = setup();
      expect(files.addressOf('core/play.js')).toBe('http://h5p/service/core/play.js');
      expect(files.addressOf('/core/play.js')).toBe('http://h5p/service/core/play.js');
      expect(files.addressOf('http://h5p/service/play.js')).toBe('http://h5p/service/play.js');
      for (const path of ['../play.js', 'http://evil/?http://h5p/service/', 'http://h5p/service/../play.js']) {
        await expect(files.loadScripts([path])).rejects.toThrow('belong');
      }
      expect(scripts()).toEqual([]);
    });

    // After runtime.js fails, question.js is requested again too, although it had loaded: hence 2
    // new tags, then 0.
    it('once, and all of them again when one was lost', async () => {
      const files = setup();
      const load = (lost?: string) => {
        const loading = files.loadScripts(['runtime.js', 'question.js']);
        // Read right after the call, so the tags have to be in the document before loadScripts
        // first waits. The mark keeps tags of earlier rounds out of the count.
        const added = scripts().filter(({ dataset }) => !dataset['seen']);
        for (const script of added) {
          script.dataset['seen'] = 'yes';
          script.dispatchEvent(new Event(lost && script.src.endsWith(lost) ? 'error' : 'load'));
        }
        return loading.then(() => added.length);
      };
      await expect(load('runtime.js')).rejects.toThrow('runtime.js');
      await expect(load()).resolves.toBe(2);
      await expect(load()).resolves.toBe(0);
    });
  });

  describe('with a clip', () => {
    const settings = '{"mime":"video/YouTube"}';
    const platform = 'https://clips.example';

    it("follow what the clip's player tells, and nobody else", async () => {
      const place = document.createElement('div');
      place.innerHTML = `<div class="h5p-video"><iframe id="h5p-youtube-3"></iframe></div>`;
      document.body.append(place);
      const frame = place.querySelector('iframe') as HTMLIFrameElement;
      // An own property hides the element's src, so the frame has an address without loading it.
      Object.defineProperty(frame, 'src', { value: `${platform}/embed/abc` });
      const post = vi.spyOn(frame.contentWindow as Window, 'postMessage').mockImplementation(() => undefined);

      const clip = (await H5pClip.find(place, settings, [platform], new AbortController().signal)) as H5pClip;
      const tell = (origin: string, source: Window | null) =>
        window.dispatchEvent(new MessageEvent('message', { data: '{"info":{"playerState":1}}', origin, source }));
      // Right origin with the wrong window, then the right window with the wrong origin: neither
      // may change the status.
      tell(platform, window);
      tell('https://evil.example', frame.contentWindow);
      expect(clip.playbackStatus()).toBe(AudioStatus.PAUSED);
      tell(platform, frame.contentWindow);
      expect(clip.playbackStatus()).toBe(AudioStatus.PLAYING);
      clip.toggle();
      expect(post).toHaveBeenLastCalledWith('{"event":"command","func":"pauseVideo","args":""}', platform);
      clip.setVolume(0);
      post.mockClear(); // a player that is still loading hears nothing
      window.dispatchEvent(new MessageEvent('message', { data: '{"event":"onReady"}', origin: platform, source: frame.contentWindow }));
      expect(post).toHaveBeenCalledWith('{"event":"command","func":"setVolume","args":[0]}', platform);
      clip.close();
      // The next test searches the whole document and would find this frame.
      place.remove();
    });

    it('stop looking for one that never comes', async () => {
      // Has to come before the search, so that its timers are the fake ones.
      vi.useFakeTimers();
      const search = H5pClip.find(document, settings, [platform], new AbortController().signal);
      await vi.advanceTimersByTimeAsync(10_000);
      await expect(search).resolves.toBeUndefined();
      vi.useRealTimers();
    });
  });
});
