/*
 * Lets fields on a picture be filled by touch, by drag or by typing. The three ways meet in
 * `replace`, which changes `entries` and the record's `guessedLabelTexts` together and then
 * reports. `entries` is read from content and record, keeps what was filled in since, and decides
 * which suggestions are still free. A touch puts a suggestion's index into the hand and the next
 * one on a field gives it away. A drag notes the closest field in `nearest` while it moves, and
 * the drop uses that up.
 */
import { type CdkDragDrop, type CdkDragMove, CdkDrag, CdkDragPlaceholder, CdkDropList } from '@angular/cdk/drag-drop';
import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, signal, viewChild } from '@angular/core';
import type { CellDisplay } from '../../content-display/cell-kinds/cell-display';
import { AudioService } from '../../core/media/sound/audio.service';
import type { LabelingGuessData } from '../../core/resources/tasks/guess-data';
import { TaskRecordChanges } from '../../core/resources/tasks/task-record-changes';
import { ReachableDirective } from '../../interaction/reachable.directive';
import type { LabelingTaskContent } from '../../model/tasks/labeling-task-content';
import { DragOrScrollDirective } from '../shared/drag-or-scroll.directive';
import { Hand } from '../shared/hand';
import { pressWhereItBegan } from '../shared/slid-touch';
import { TaskTextComponent } from '../shared/task-text.component';
import { LabelTextDialogComponent } from './label-text-dialog.component';
import { type LabelEntry, applyText, assignSuggestion, isHeld, readEntries } from './label-entries';
import { LabelingPictureComponent } from './labeling-picture.component';
import { nearestPoint } from './nearest-point';

/** Pixels between a finger and the middle of a field, within which a suggestion falls into the field. */
const PROXIMITY = 100;

/** A picture with fields to be named: by suggestions, which are touched or dragged, or in one's own words. */
@Component({
  selector: 'frontend-labeling-task-content-display',
  imports: [
    CdkDrag,
    CdkDragPlaceholder,
    CdkDropList,
    DragOrScrollDirective,
    LabelTextDialogComponent,
    LabelingPictureComponent,
    ReachableDirective,
    TaskTextComponent,
  ],
  templateUrl: './labeling-task-display.component.html',
  styleUrls: ['../shared/drag-or-scroll.css', './labeling-task-display.component.css'],
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [Hand],
  host: { '(keydown.escape)': 'hand.drop()' },
})
export class LabelingTaskDisplayComponent implements CellDisplay {
  private readonly audioService = inject(AudioService);
  private readonly changes = inject(TaskRecordChanges);
  /** Holds the place of the selected suggestion. */
  protected readonly hand = inject<Hand<number>>(Hand);

  readonly content = input.required<LabelingTaskContent>();
  readonly labelingTaskData = input.required<LabelingGuessData>();

  private readonly data = this.changes.follow(this.labelingTaskData);
  /**
   * The mere presence of a solution counts as judged, even if its map is empty.
   */
  protected readonly finished = computed(() => !!this.data().correctLabelTexts);
  /**
   * `finished` isn't used by the computation. It is in the source so that the entries are read
   * anew, now with their solutions, once the answer is judged. Until the source changes, what
   * `replace` has put in stays.
   */
  protected readonly entries = linkedSignal({
    source: () => ({ content: this.content(), data: this.labelingTaskData(), finished: this.finished() }),
    computation: ({ content, data }): LabelEntry[] => readEntries(content, data),
  });
  /**
   * Each suggestion keeps its index in the content, since hand and drag name it by that. If the
   * first of three is held, those left have the indices 1 and 2, not 0 and 1.
   */
  protected readonly freeSuggestions = computed(() =>
    this.content().suggestions.flatMap((suggestion, index) => (isHeld(index, this.entries()) ? [] : { suggestion, index })),
  );
  /**
   * An index into the field centres that is also used for `entries`, so both must be in the same
   * order.
   */
  protected readonly nearest = signal<number | undefined>(undefined);
  /** The field for which somebody is typing. */
  protected readonly edited = signal<LabelEntry | undefined>(undefined);
  /**
   * Typing stops counting when the solution arrives, even if `edited` is still set.
   */
  readonly isInUse = computed(() => !!this.edited() && !this.finished());

  private readonly picture = viewChild<LabelingPictureComponent>('answers');

  protected playSuggestionAudioAndSetSelected(index: number, click: Event): void {
    this.hand.take(index, click);
    const { audioContent } = this.content().suggestions[index];
    if (audioContent) void this.audioService.playAudioContent(audioContent);
  }

  /**
   * With an empty hand a touch on a field opens it for typing, with a full one it puts the
   * suggestion down. The index is compared with `undefined` because 0 is a valid suggestion.
   */
  protected setSuggestionData({ entry, click }: { entry: LabelEntry; click: Event }): void {
    if (!this.hand.isFull()) return this.edited.set(entry);
    const index = this.hand.give(click);
    if (index !== undefined) this.assignSuggestionToLabel(index, entry);
  }

  /**
   * Without a picture the list of centres is empty and no field is near. With fields 120 and 80
   * pixels away the second is taken; one at exactly 100 is too far.
   */
  protected onDragMoved({ pointerPosition }: Pick<CdkDragMove, 'pointerPosition'>): void {
    this.nearest.set(nearestPoint(this.picture()?.getFieldCentres() ?? [], pointerPosition, PROXIMITY));
  }

  /** Whoever brings a suggestion back to the others has thought better of it. */
  protected onSuggestionDropped(drop: CdkDragDrop<unknown, unknown, number>): void {
    // Read before it is cleared, and cleared before any return, so that no field stays marked
    // after the drag.
    const place = this.nearest();
    this.nearest.set(undefined);
    if (drop.isPointerOverContainer) return pressWhereItBegan(drop);
    this.hand.drop();
    if (place !== undefined) this.assignSuggestionToLabel(drop.item.data, this.entries()[place]);
  }

  protected applyLabelText(text: string): void {
    // Taken out first, because the next line closes the typing whether or not the text can still
    // be applied.
    const entry = this.edited();
    this.edited.set(undefined);
    if (entry) this.replace(entry, applyText(entry, text, this.content().suggestions, this.entries()));
  }

  /**
   * Works like typing an empty text: the field lets go of its suggestion, and `replace` removes
   * its text from the record.
   */
  protected takeBack(entry: LabelEntry): void {
    this.replace(entry, applyText(entry, '', this.content().suggestions, this.entries()));
  }

  private assignSuggestionToLabel(index: number, entry: LabelEntry): void {
    this.replace(entry, assignSuggestion(entry, index, this.content().suggestions));
  }

  private replace(former: LabelEntry, entry: LabelEntry): void {
    // The answer may have been judged, or be on its way, while somebody was still dragging or typing.
    if (this.finished() || this.changes.isOnItsWay(this.labelingTaskData())) return;
    // `former` is found by identity, so it has to be the very object that stands in `entries`.
    this.entries.update((entries) => entries.map((each) => (each === former ? entry : each)));
    const { guessedLabelTexts } = this.labelingTaskData();
    const labelId = String(entry.label.id);
    // An emptied field has no key at all, rather than an empty text. The map is changed in place,
    // which no signal notices, hence the report afterwards.
    if (entry.guessedText) guessedLabelTexts.set(labelId, entry.guessedText);
    else guessedLabelTexts.delete(labelId);
    this.changes.report();
  }
}
