/*
 * Places picture and words of one item on a grid of three by three and hands the words to the
 * surrounding CommonTextSizeDirective, which sets their size. The style and the presence of the
 * other part run through computed signals to inline grid areas. After rendering, an effect
 * registers the element with the words and takes it back when the item changes or goes. In low or
 * crowded tiles with both picture and words, the stylesheet overrides the computed areas by
 * `!important`.
 */
import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  afterRenderEffect,
  booleanAttribute,
  computed,
  inject,
  input,
  viewChild,
} from '@angular/core';
import { ContentPositionService } from '../../core/platform/browser/content-position.service';
import type { ContentStyle } from '../../model/contents/content-style';
import type { TaskMedia } from '../../model/tasks/task-media';
import { SecureSrcDirective } from '../../shell/pictures/secure-src.directive';
import { CommonTextSizeDirective } from './common-text-size.directive';
import { hasMainContent, isOnlyHeard } from './item-content';
import { areaOf } from './item-placement';

/**
 * Puts the words in the bottom row and the picture in the two rows above it.
 */
const usualStyle: ContentStyle = { mainContentPosition: 'center', textContentPosition: 'bottom-middle' };

/**
 * Picture and words of a question, an answer or whatever else a task is made of. It stands in an element with
 * `commonTextSize`, where all words have one size.
 */
@Component({
  selector: 'frontend-task-item',
  imports: [SecureSrcDirective],
  template: `
    <div [class.low-fits-beside]="item().pictureContent && item().textContent">
      @if (item().pictureContent; as picture) {
        <img
          alt=""
          [secureSrc]="picture.filePath"
          [style.grid-area]="pictureArea()"
          [style.justify-self]="picturePlacement().justifyContent"
        />
      }
      @if (item().textContent; as text) {
        <span
          #words
          [style.grid-area]="textArea()"
          [style.align-items]="textRise()"
          [style.justify-content]="textPlacement().justifyContent"
          [style.text-align]="textPlacement().textAlign"
          [style.font-family]="text.style.fontFamily"
          [style.color]="text.style.color"
          [style.font-weight]="text.style.bold ? 'bold' : null"
          [style.font-style]="text.style.italic ? 'italic' : null"
          [style.text-decoration]="text.style.underline ? 'underline' : null"
          >{{ text.text }}</span
        >
      }
      @if (isOnlyHeard(item())) {
        <img class="sound" alt="" src="./assets/icons/volume_up.svg" />
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
      width: 100%;
      height: 100%;
      container-type: size;
    }
    /* Old browsers count the padding twice. */
    :host-context(.legacy) {
      width: calc(100% - 2em);
      height: calc(100% - 2em);
    }
    div {
      display: grid;
      grid-template: repeat(3, minmax(0, 1fr)) / repeat(3, minmax(0, 1fr));
      height: 100%;
      padding: min(1em, 6cqmin);
    }
    img {
      height: 100%;
      object-fit: contain;
    }
    .sound {
      grid-area: 1 / 1 / 4 / 4;
      place-self: center;
      max-height: 64px;
    }
    span {
      display: flex;
      align-items: center;
      padding-block: 0.1em; /* letters reach below their line */
      overflow: hidden;
      line-height: 1;
      white-space: pre-wrap;
    }
    /* One above the other, neither could be made out. */
    @container ((max-height: 100px) and (min-aspect-ratio: 2)) or ((max-height: 80px) and (min-aspect-ratio: 1.2)) {
      .low-fits-beside > img {
        grid-area: 1 / 1 / 4 / 2 !important;
        justify-self: center !important;
      }
      .low-fits-beside > span {
        grid-area: 1 / 2 / 4 / 4 !important;
      }
    }
    /* Where words would be too small (see CommonTextSizeDirective), the picture gives way. */
    @container not (((max-height: 100px) and (min-aspect-ratio: 2)) or ((max-height: 80px) and (min-aspect-ratio: 1.2))) {
      :host-context(.crowded) .low-fits-beside > img {
        grid-area: 1 / 1 / 2 / 4 !important;
        justify-self: center !important;
      }
      :host-context(.crowded) .low-fits-beside > span {
        grid-area: 2 / 1 / 4 / 4 !important;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TaskItemComponent {
  private readonly contentPositionService = inject(ContentPositionService);
  /**
   * Not optional: without `commonTextSize` on this element or around it, the component can't be
   * created.
   */
  private readonly commonTextSize = inject(CommonTextSizeDirective);

  readonly item = input.required<TaskMedia>();
  /** For items without a style of their own. */
  readonly taskStyle = input<ContentStyle>();
  /** Words without a picture have the whole height to themselves. */
  readonly isTextFree = input(false, { transform: booleanAttribute });

  protected readonly isOnlyHeard = isOnlyHeard;

  private readonly words = viewChild<ElementRef<HTMLElement>>('words');
  /**
   * Taken whole from the first that has one: what an item's style lacks isn't filled in from the
   * task's.
   */
  private readonly style = computed(() => this.item().style ?? this.taskStyle() ?? usualStyle);

  protected readonly picturePlacement = computed(() => {
    const { mainContentPosition, textContentPosition } = this.style();
    return this.contentPositionService.getMainContentPosition(mainContentPosition, textContentPosition, !!this.item().textContent);
  });
  protected readonly pictureArea = computed(() => areaOf(this.picturePlacement()));

  /**
   * A video isn't drawn here, yet it counts as main content and keeps the words from spreading
   * over its place.
   */
  private readonly standsAlone = computed(() => this.isTextFree() && !hasMainContent(this.item()));
  /**
   * Also needed when the words stand alone: its area is then ignored, but `justifyContent` and
   * `textAlign` still come from it.
   */
  protected readonly textPlacement = computed(() => {
    const { mainContentPosition, textContentPosition } = this.style();
    return this.contentPositionService.getTextContentPosition(mainContentPosition, textContentPosition, hasMainContent(this.item()));
  });
  protected readonly textArea = computed(() => (this.standsAlone() ? '1 / 1 / 4 / 4' : areaOf(this.textPlacement())));
  /**
   * Words that have the whole height would stand in its middle by the stylesheet, so their row
   * decides where they go: row 3 gives index 2 and thus `end`. Null takes the inline value away
   * and leaves the `center` of the stylesheet. CommonTextSizeDirective sets the same property
   * while it measures and puts this value back afterwards.
   */
  protected readonly textRise = computed(() => {
    const row = this.contentPositionService.getVerticalPos(this.style().textContentPosition);
    return this.standsAlone() ? ['start', 'center', 'end'][row - 1] : null;
  });

  constructor() {
    // Runs after rendering, when the element already holds the new words that are to be measured.
    afterRenderEffect((onCleanup) => {
      const words = this.words()?.nativeElement;
      // Read for the dependency alone: Angular keeps the same element when only the words change,
      // so without this the effect wouldn't run again and the size could stay that of the old
      // words.
      this.item();
      // The item has no text. If it had one before, the cleanup has already taken the old element
      // out.
      if (!words) return;
      // Observing the element anew makes the ResizeObserver report once even if the box has kept
      // its size, and that report starts the fitting.
      this.commonTextSize.add(words);
      // Runs before the next `add` as well as when the component goes, and lets the remaining
      // words be fitted again at once.
      onCleanup(() => this.commonTextSize.remove(words));
    });
  }
}
