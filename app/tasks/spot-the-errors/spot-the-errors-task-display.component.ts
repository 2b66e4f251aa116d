/*
 * Lets people mark places in a picture in three ways: by touch, by a pointer that the arrow keys
 * move, and by choosing ever smaller quarters. All three end in `addGuess`, which changes the
 * guess data in place and then reports the change. What is displayed is derived from `data`, which
 * follows those reports, while the handlers work on the input object itself. Positions are told
 * apart by object identity, not by their coordinates, so they must not be copied once they are
 * stored.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  Injector,
  afterNextRender,
  afterRenderEffect,
  computed,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { AudioService } from '../../core/media/sound/audio.service';
import { FontService } from '../../core/platform/browser/font.service';
import type { Point, SpotTheErrorsGuessData } from '../../core/resources/tasks/guess-data';
import { TaskRecordChanges } from '../../core/resources/tasks/task-record-changes';
import { ReachableDirective } from '../../interaction/reachable.directive';
import type { BoxedAudioContent } from '../../model/contents/boxed-audio-content';
import type { SpotTheErrorsTaskContent } from '../../model/tasks/spot-the-errors-task-content';
import { IconComponent } from '../../shell/icon/icon.component';
import { TaskPictureComponent } from '../shared/task-picture.component';
import { TaskTextComponent } from '../shared/task-text.component';
import { type Field, SMALLEST_FIELD, quartersOf, wholePicture } from './aim';
import { moveByKey } from './pointer-keys';

interface Pin {
  kind: 'open' | 'pending' | 'correct' | 'wrong';
  icon: string;
  name: string;
}

const pins: Record<Pin['kind'], Pin> = {
  open: { kind: 'open', icon: 'question_mark', name: 'Markierung entfernen' },
  pending: { kind: 'pending', icon: 'progress', name: 'Wird geprüft' },
  correct: { kind: 'correct', icon: 'check', name: 'Richtig' },
  wrong: { kind: 'wrong', icon: 'close', name: 'Falsch' },
};

/** A picture on which people touch what is wrong. */
@Component({
  selector: 'frontend-spot-the-errors-task-content-display',
  imports: [IconComponent, ReachableDirective, TaskPictureComponent, TaskTextComponent],
  templateUrl: './spot-the-errors-task-display.component.html',
  styleUrl: './spot-the-errors-task-display.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SpotTheErrorsTaskDisplayComponent {
  private readonly audioService = inject(AudioService);
  private readonly fontService = inject(FontService);
  private readonly changes = inject(TaskRecordChanges);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  readonly content = input.required<SpotTheErrorsTaskContent>();
  readonly spotTheErrorsData = input.required<SpotTheErrorsGuessData>();
  /** Each touch, where each is judged at once; percent of the picture. */
  readonly guess = output<Point>();

  protected readonly data = this.changes.follow(this.spotTheErrorsData);
  /**
   * The map holds true for errors that were found and false for the others, so only the true
   * values count. Without a map the count is 0.
   */
  protected readonly correctlyGuessedPositionsCount = computed(
    () => [...(this.data().wasLocationGuessedMap?.values() ?? [])].filter(Boolean).length,
  );
  /**
   * A given count wins over the length of the list, even when it is 0.
   */
  protected readonly errorsCount = computed(() => this.content().errorCount ?? this.content().errors.length);
  /** Where people who use keys would touch. */
  protected readonly pointer = signal<Point>({ x: 50, y: 50 });

  /** The part of the picture that people have chosen who use switches. */
  protected readonly aim = signal(wholePicture);
  protected readonly wholePicture = wholePicture;
  protected readonly fields = computed(() => {
    if (this.data().finished) return [];
    const quarters = quartersOf(this.aim());
    // Compares by identity: the way back to the whole picture is offered only after zooming in,
    // and `aimAt` has to set the constant itself, not an equal copy.
    return this.aim() === wholePicture ? quarters : [...quarters, { ...wholePicture, name: 'Ganzes Bild' }];
  });

  private readonly text = viewChild<TaskTextComponent, ElementRef<HTMLElement>>(TaskTextComponent, { read: ElementRef });
  private readonly height = signal(0);
  /** Pixels: large enough to be read from afar, and never in the picture's way. */
  protected readonly textHeight = computed(() => {
    // Each line gets 15 percent of the host's height, times the scale. In a host 600 pixels high,
    // two lines at scale 1 get 180 pixels. A scale of 0 counts as 1, and missing text as one line.
    const { text, style } = this.content().textContent ?? { text: '', style: { scale: 1 } };
    return (this.height() / 100) * 15 * text.split('\n').length * (style.scale || 1);
  });

  constructor() {
    const observer = new ResizeObserver(() => this.height.set(this.host.clientHeight));
    observer.observe(this.host);
    inject(DestroyRef).onDestroy(() => observer.disconnect());
    afterRenderEffect(() => {
      const text = this.text()?.nativeElement;
      // Read only so that the effect runs again when the count changes, even if the height stays
      // the same.
      this.correctlyGuessedPositionsCount();
      // The height is 0 until the observer has reported for the first time; there is nothing to
      // fit before that.
      if (text && this.textHeight()) text.style.fontSize = `${this.fontService.computeFontSize(text, this.textHeight())}px`;
    });
  }

  protected onGuess(click: MouseEvent): void {
    const { left, top, width, height } = (click.currentTarget as HTMLElement).getBoundingClientRect();
    // A click made by a key has a detail of 0 and no useful coordinates, so the pointer's place is
    // taken. It is copied so that two guesses at the same place remain two objects. For a real
    // click, 150 pixels from the left edge of a picture 600 pixels wide become x = 25.
    const isByKey = click.detail === 0;
    this.addGuess(
      isByKey ? { ...this.pointer() } : { x: ((click.clientX - left) / width) * 100, y: ((click.clientY - top) / height) * 100 },
    );
  }

  protected aimAt({ x, y, size }: Field): void {
    // The field that was pressed is about to go.
    afterNextRender(() => this.host.querySelector<HTMLElement>('.field')?.focus(), { injector: this.injector });
    // The chosen sizes run 50, 25, 12.5, 6.25. The first three narrow the aim; the fourth is not
    // above the limit of 7, so its middle becomes the guess and the aim starts over. Always
    // choosing the top left leads to a guess at 3.125, 3.125.
    if (size > SMALLEST_FIELD) return this.aim.set(size === wholePicture.size ? wholePicture : { x, y, size });
    this.aim.set(wholePicture);
    this.addGuess({ x: x + size / 2, y: y + size / 2 });
  }

  protected movePointer(event: KeyboardEvent): void {
    // Undefined for any key but the arrows, which then keeps its usual effect.
    const moved = moveByKey(this.pointer(), event);
    if (!moved) return;
    // The arrow keys would turn the page.
    event.preventDefault();
    event.stopPropagation();
    this.pointer.set(moved);
  }

  protected getPin(position: Point): Pin {
    const { isCorrectGuessMap } = this.data();
    // Without this map guesses aren't judged one by one, and a pin stays open. With it, a position
    // that has no entry yet is pending.
    if (!isCorrectGuessMap) return pins.open;
    const isCorrect = isCorrectGuessMap.get(position);
    if (isCorrect === undefined) return pins.pending;
    return isCorrect ? pins.correct : pins.wrong;
  }

  protected onClickPin(position: Point): void {
    const data = this.spotTheErrorsData();
    // A guess can be taken back only while none is judged and the data isn't being sent.
    if (data.isCorrectGuessMap || this.changes.isOnItsWay(data)) return;
    data.guessedPositions = data.guessedPositions.filter((each) => each !== position);
    this.changes.report();
  }

  protected getErrorLocation(box: BoxedAudioContent): { kind: string; name: string } {
    // Undefined both when there is no map and when the map has no entry for this box.
    const wasGuessed = this.data().wasLocationGuessedMap?.get(box);
    if (wasGuessed === undefined) return { kind: 'unknown', name: 'Fehler' };
    return wasGuessed ? { kind: 'found', name: 'Gefundener Fehler' } : { kind: 'missed', name: 'Übersehener Fehler' };
  }

  protected onErrorboxClick({ audioContent }: BoxedAudioContent): void {
    if (audioContent?.file) void this.audioService.playAudioContent(audioContent);
  }

  private addGuess(position: Point): void {
    const data = this.spotTheErrorsData();
    if (data.finished || this.changes.isOnItsWay(data)) return;
    data.guessedPositions.push(position);
    this.changes.report();
    // Sends the very object that was stored, since `getPin` looks up the judgement by identity.
    // Where guesses aren't judged at once, storing and reporting is all that happens.
    if (data.isCorrectGuessMap) this.guess.emit(position);
  }
}
