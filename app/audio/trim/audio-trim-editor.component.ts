/*
 * Draws the waveform of a sound with a resizable region over it, and reports the chosen range to
 * the parent. Decoding sets the first selection, the whole sound. From then on, changes come
 * either from dragging the region's ends or through select, and both end in take, which updates
 * the shaded parts, the signal and the parent together. Selections are in milliseconds, while the
 * waveform and its regions count in seconds.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  NgZone,
  afterNextRender,
  computed,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { InputNumber } from 'primeng/inputnumber';
import type WaveSurfer from 'wavesurfer.js';
import type { Region, RegionParams } from 'wavesurfer.js/plugins/regions';
import { waveformLook } from '../waveform';
import { type TrimSelection, lengthText, selectRange } from './trim-selection';

/** Of the selection; milliseconds. Nearer to its end there is nothing left to hear. */
const nearEnd = 100;

/** Draws a sound and lets people choose the part that stays. */
@Component({
  selector: 'frontend-audio-trim-editor',
  imports: [Button, FormsModule, InputNumber],
  templateUrl: './audio-trim-editor.component.html',
  styleUrl: './audio-trim-editor.component.css',
  host: { class: 'dialog-body' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AudioTrimEditorComponent {
  private readonly destroyRef = inject(DestroyRef);
  private readonly zone = inject(NgZone);

  readonly audio = input.required<Blob>();
  readonly selectionChanged = output<TrimSelection>();

  /**
   * Empty until the sound is decoded. The duration travels inside the selection; select, reset and
   * rangeOf read it from there.
   */
  protected readonly selection = signal(selectRange(0, 0, 0));
  protected readonly isPlaying = signal(false);
  protected readonly isUnreadable = signal(false);
  protected readonly start = computed(() => toSeconds(this.selection().startMs));
  protected readonly end = computed(() => toSeconds(this.selection().endMs));
  protected readonly duration = computed(() => toSeconds(this.selection().durationMs));
  protected readonly remaining = computed(() => lengthText(this.selection().endMs - this.selection().startMs));

  private readonly container = viewChild.required<ElementRef<HTMLElement>>('waveform');
  private waveform?: WaveSurfer;
  private region?: Region;
  private cutAreas: Region[] = [];
  /** The sound has got into the selection since it began to play. */
  private isInside = false;

  constructor() {
    // The container exists only after rendering. Outside the zone, the waveform's frequent events
    // don't each set off change detection.
    afterNextRender(() => this.zone.runOutsideAngular(() => this.draw().catch((error: unknown) => this.giveUp(error))));
    this.destroyRef.onDestroy(() => this.waveform?.destroy());
  }

  protected select(startMs: number, endMs: number): void {
    const { durationMs } = this.selection();
    const selection = selectRange(durationMs, startMs, endMs);
    // The region gets what selectRange returned, not the raw arguments, so the drawing matches the
    // reported selection.
    this.region?.setOptions({ start: selection.startMs / 1000, end: selection.endMs / 1000 });
    this.take(selection);
  }

  protected reset(): void {
    this.waveform?.pause();
    this.select(0, this.selection().durationMs);
  }

  protected togglePlay(): void {
    const { waveform } = this;
    if (!waveform) return;
    if (this.isPlaying()) {
      waveform.pause();
      return;
    }
    const { startMs, endMs } = this.selection();
    const current = waveform.getCurrentTime() * 1000;
    // Goes on from the present place if that lies within the selection. With 1000 to 5000, 3000
    // resumes there, but 4950 is past 4900 and starts again at 1000.
    const from = current > startMs && current < endMs - nearEnd ? current : startMs;
    // Must come before playing: a first position still outside the selection would otherwise count
    // as leaving it and pause at once.
    this.isInside = false;
    void waveform.play(from / 1000, endMs / 1000);
  }

  private async draw(): Promise<void> {
    const [{ default: Waveform }, { default: Regions }, { default: Timeline }, { default: Hover }] = await Promise.all([
      import('wavesurfer.js'),
      import('wavesurfer.js/plugins/regions'),
      import('wavesurfer.js/plugins/timeline'),
      import('wavesurfer.js/plugins/hover'),
    ]);
    // The component may have gone while the modules were loading; its destroy callback has then
    // run already and nobody would destroy a new waveform.
    if (this.destroyRef.destroyed) return;
    const container = this.container().nativeElement;
    const regions = Regions.create();
    const waveform = Waveform.create({
      container,
      height: 128,
      // Recordings say nothing of their length, and browsers can't find a place in them.
      backend: 'WebAudio',
      plugins: [regions, Timeline.create(), Hover.create({ lineColor: '#000000' })],
      ...waveformLook(container),
    });
    this.waveform = waveform;
    waveform.on('play', () => this.isPlaying.set(true));
    waveform.on('pause', () => this.isPlaying.set(false));
    waveform.on('finish', () => this.isPlaying.set(false));
    waveform.on('timeupdate', (seconds) => this.stopOutside(seconds * 1000));
    waveform.on('error', (error) => this.giveUp(error));
    waveform.on('decode', (seconds) => this.markRegions(regions, seconds));
    // The regions plugin reports on all its regions; the shaded ones follow the selection and
    // mustn't change it.
    const follow = (region: Region) => region === this.region && this.take(this.rangeOf(region));
    regions.on('region-update', follow);
    regions.on('region-updated', follow);
    // Last, so that the decode listener is in place before loading begins. A rejection ends in
    // giveUp.
    await waveform.loadBlob(this.audio());
  }

  private markRegions(regions: { addRegion: (options: RegionParams) => Region }, seconds: number): void {
    const whole = { start: 0, end: seconds, drag: false };
    this.region = regions.addRegion({ ...whole, resize: true, minLength: 0.1, color: 'rgba(15, 112, 183, 0.15)' });
    this.cutAreas = ['cut-start', 'cut-end'].map((id) => regions.addRegion({ ...whole, id, resize: false, color: 'transparent' }));
    // The shaded areas lie on top of the region and would catch the pointer meant for its ends.
    for (const { element } of this.cutAreas) if (element) element.style.pointerEvents = 'none';
    // Needs both cut areas in place, as take resizes them.
    this.take(selectRange(seconds * 1000, 0, seconds * 1000));
  }

  private rangeOf({ start, end }: Region): TrimSelection {
    return selectRange(this.selection().durationMs, start * 1000, end * 1000);
  }

  private take(selection: TrimSelection): void {
    const { startMs, endMs, durationMs } = selection;
    // What is cut off, in the order of cutAreas. For 1000 to 2000 out of 3000 these are 0 to 1000
    // and 2000 to 3000; an empty one turns transparent.
    const ranges = [
      [0, startMs],
      [endMs, durationMs],
    ];
    ranges.forEach(([start, end], index) =>
      this.cutAreas[index]?.setOptions({ start: start / 1000, end: end / 1000, color: end > start ? 'rgba(0, 0, 0, 0.4)' : 'transparent' }),
    );
    this.selection.set(selection);
    this.selectionChanged.emit(selection);
  }

  /** Somebody has moved an end, or the place that plays. */
  private stopOutside(milliseconds: number): void {
    if (!this.isPlaying()) return;
    const { startMs, endMs } = this.selection();
    const isInside = milliseconds >= startMs && milliseconds <= endMs;
    // Pauses only on the step from inside to outside. If 1500 is playing in 1000 to 2000 and the
    // start is dragged to 1800, the next report pauses. The old value has to be compared before it
    // is replaced.
    if (this.isInside && !isInside) this.waveform?.pause();
    this.isInside = isInside;
  }

  private giveUp(error: unknown): void {
    console.warn(error);
    this.isUnreadable.set(true);
  }
}

/** With one decimal. */
function toSeconds(milliseconds: number): number {
  // 1449 gives 1.4 and 1450 gives 1.5; the selection itself isn't rounded here.
  return Math.round(milliseconds / 100) / 10;
}
