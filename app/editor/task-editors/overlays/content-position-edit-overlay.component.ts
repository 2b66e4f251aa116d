/*
 * Offers the places a part's picture or text can take and writes the chosen one into the part's
 * record. What is shown comes from a copy of the record that is renewed with draft().task(). The
 * choice itself is only announced through positionChange, so the listener has to report it to the
 * draft before the new place shows here.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import type { ContentStyleRecord } from '../../../model/mappers/records/media.record';
import type { TaskMediaRecord } from '../../../model/mappers/records/task.record';
import type { OverlayManager } from '../../../shell/overlays/overlay-manager';
import { ContentPositionSelectorOverlayComponent } from '../../../editing/simple-contents/content-position-selector-overlay.component';
import type { TaskDraft } from '../task-draft';
import { type PositionKind, isPositionAvailable, positions, setPosition, textPositions } from '../../../editing/simple-contents/positions';

/** Has the place of a part's picture or text chosen. */
@Component({
  selector: 'frontend-content-position-edit-overlay',
  imports: [ContentPositionSelectorOverlayComponent],
  template: `
    <dadez-ui-content-position-selector-overlay
      [blockedPositions]="blocked()"
      [choices]="choices()"
      [manager]="manager()"
      [position]="chosen()"
      (positionChange)="choose($event)"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContentPositionEditOverlayComponent {
  readonly manager = input.required<OverlayManager>();
  readonly draft = input.required<TaskDraft>();
  readonly contentToEdit = input<TaskMediaRecord>();
  readonly positionToEdit = input.required<PositionKind>();
  /** Of the task, for parts that have none of their own. */
  readonly defaultStyle = input<ContentStyleRecord | null>();
  /** Its text stands above or below the picture. */
  readonly isPictureTask = input(false);
  readonly positionChange = output<void>();

  protected readonly choices = computed(() => (this.isPictureTask() ? textPositions : positions));
  /** The record as it is now. */
  private readonly part = computed((): TaskMediaRecord => (this.draft().task(), { ...this.contentToEdit() }));
  protected readonly chosen = computed(
    () => this.part().style?.[this.positionToEdit() === 'main' ? 'mainContentPosition' : 'textContentPosition'],
  );
  /**
   * A picture task blocks none of its choices. Otherwise the names that isPositionAvailable turns
   * down for this part are blocked, and they depend on whether its picture or its text is being
   * placed.
   */
  protected readonly blocked = computed(() =>
    this.isPictureTask()
      ? []
      : positions.map(({ name }) => name).filter((name) => !isPositionAvailable(name, this.positionToEdit(), this.part())),
  );

  protected choose(position: string | undefined): void {
    const part = this.contentToEdit();
    // Without a part or a position nothing is written and nothing announced.
    if (!part || !position) return;
    setPosition(position, this.positionToEdit(), part, this.defaultStyle());
    this.positionChange.emit();
  }
}
