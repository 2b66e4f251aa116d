/*
 * Takes one tile through three holds: hiding it, by hand or when its time is up, leaves its sound
 * alone, while closing it stops the sound.
 */
import { TestBed } from '@angular/core/testing';
import { PanelService } from '../../core/boards/panel.service';
import { AudioService } from '../../core/media/sound/audio.service';
import type { Panel } from '../../model/board/panel';
import { PanelZoom } from './panel-zoom';

it('the sound of a tile that is held down is heard to its end, unless somebody touches what was enlarged', () => {
  vi.useFakeTimers();
  const stopAudio = vi.fn(async () => undefined);
  const audio = { playAudioFileId: async () => 'ended', isAudioOfBoxPlayed: () => true, stopAudio };
  TestBed.configureTestingModule({
    providers: [
      PanelZoom,
      { provide: AudioService, useValue: audio },
      { provide: PanelService, useValue: { getPreTransitionAudio: () => 'song' } },
    ],
  });
  const zoom = TestBed.inject(PanelZoom);
  const hold = () => {
    zoom.startWaiting({ id: 1 } as Panel);
    vi.advanceTimersByTime(1500);
    expect(zoom.zoomPanel()).toBeDefined();
  };
  hold();
  // This also drops the countdown; as long as one runs, startWaiting sets no new timer.
  zoom.hide(); // the finger lifts
  hold();
  // Fifteen ticks bring the 15 seconds down to 0 and the sixteenth hides the tile, so 17 seconds
  // are enough.
  vi.advanceTimersByTime(17_000);
  expect([zoom.zoomPanel(), stopAudio.mock.calls.length]).toEqual([undefined, 0]);
  hold();
  zoom.close();
  expect(stopAudio).toHaveBeenCalledTimes(1);
});
