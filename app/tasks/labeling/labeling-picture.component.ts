import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  computed,
  inject,
  input,
  output,
  viewChild,
  viewChildren,
} from '@angular/core';
import { ReachableDirective } from '../../interaction/reachable.directive';
import type { PictureContent } from '../../model/contents/picture-content';
import { IconComponent } from '../../shell/icon/icon.component';
import type { Size } from '../../model/size';
import { TaskPictureComponent } from '../shared/task-picture.component';
import { type DrawnArrow, drawArrow } from './label-arrows';
import type { LabelEntry } from './label-entries';
import { LabelingPictureGeometry } from './labeling-picture-geometry';

/** Part of the place that picture and labels may take. */
const USED = 0.95;

/** The picture of a labelling task with its fields, and arrows from them to what they name. */
@Component({
  selector: 'frontend-labeling-picture',
  imports: [IconComponent, ReachableDirective, TaskPictureComponent],
  templateUrl: './labeling-picture.component.html',
  styleUrl: './labeling-picture.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LabelingPictureComponent {
  private readonly labelingTaskZoomService = inject(LabelingPictureGeometry);

  readonly picture = input.required<PictureContent>();
  readonly entries = input.required<readonly LabelEntry[]>();
  /** Which of its texts each field shows. */
  readonly shownText = input<'guessedText' | 'correctText'>('guessedText');
  /** The result is shown: nothing can be changed any more. */
  readonly finished = input(false);
  /** A suggestion is waiting to be put into a field. */
  readonly isWaiting = input(false);
  /** Place of the field into which a suggestion would fall now. */
  readonly nearest = input<number>();
  /** All words are placed: people who use switches have to free one before they can change anything. */
  readonly canTakeBack = input(false);
  readonly takeBack = output<LabelEntry>();
  readonly fieldTap = output<{ entry: LabelEntry; click: Event }>();

  private readonly area = viewChild.required(TaskPictureComponent);
  private readonly fields = viewChildren<ElementRef<HTMLElement>>('field');

  protected readonly fit = computed(() => {
    const locations = this.entries().map(({ label }) => label.location);
    return ({ width, height }: Size, natural: Size) =>
      this.labelingTaskZoomService.calcFittingPictureSize({ width: USED * width, height: USED * height }, natural, locations);
  });
  protected readonly arrows = computed<DrawnArrow[]>(() => {
    const size = this.area().size();
    return this.entries().flatMap(({ label }) => label.arrows.map((arrow) => drawArrow(label, arrow, size)));
  });
  /** People who use keys are led to a field that is still empty. */
  protected readonly hasEmptyFields = computed(() => this.entries().some(({ guessedText }) => !guessedText));

  /** In pixels on the screen, in the order of the entries. */
  getFieldCentres(): { x: number; y: number }[] {
    return this.fields().map(({ nativeElement }) => {
      const { left, top, width, height } = nativeElement.getBoundingClientRect();
      return { x: left + width / 2, y: top + height / 2 };
    });
  }

  protected tap(entry: LabelEntry, click: Event): void {
    click.preventDefault();
    click.stopPropagation();
    this.fieldTap.emit({ entry, click });
  }

  /** The longest word decides how large a text can be in a narrow field. */
  protected longestWord(text: string): number {
    return Math.max(1, ...text.split(/\s+/).map(({ length }) => length));
  }
}
