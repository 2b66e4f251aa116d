/*
 * Lays out picture and caption on a grid of three by three and leaves the reckoning to
 * ContentPositionService. The two positions from the item's style, or their defaults, go into both
 * calculations, together with whether the other part is there. The results come back as grid lines
 * and reach the template as inline `grid-area` values.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { ContentPositionService } from '../../core/platform/browser/content-position.service';
import type { PanelColor } from '../../model/board/panel-color';
import { PanelColorPresets } from '../../model/options/panel-color-presets';
import { isOnlyHeard } from './item-content';
import { type ItemContent, areaOf } from './item-placement';
import { PanelContainerComponent } from './panel-container.component';
import { PictureContentDisplayComponent } from './picture-content-display.component';
import { TextContentDisplayComponent } from './text-content-display.component';

/** One item of a task or survey: picture and caption on a coloured panel. */
@Component({
  selector: 'dadez-ui-simple-common-content-panel-display',
  imports: [PanelContainerComponent, PictureContentDisplayComponent, TextContentDisplayComponent],
  template: `
    <dadez-ui-panel-container [color]="color()">
      <div class="tile">
        <div class="contents padded">
          @if (content().textContent; as text) {
            <dadez-ui-text-content-display
              class="caption"
              [class.top]="textArea().startsWith('1 /')"
              [content]="text"
              [style.grid-area]="textArea()"
            />
          }
          @if (content().pictureContent; as picture) {
            <dadez-ui-picture-content-display
              class="main"
              [content]="picture"
              [style.grid-area]="pictureArea()"
              [style.justify-content]="picturePlacement().justifyContent"
            />
          }
          @if (isOnlyHeard(content())) {
            <img class="sound" alt="" src="./assets/icons/volume_up.svg" />
          }
        </div>
        <ng-content />
      </div>
    </dadez-ui-panel-container>
  `,
  styleUrl: './item-tile.css',
  styles: `
    /* Buttons, too, need to know how high it is. */
    :host {
      display: block;
      height: 100%;
    }
    .sound {
      grid-area: 1 / 1 / 4 / 4;
      place-self: center;
      height: 100%;
      max-height: 64px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SimpleCommonContentPanelDisplayComponent {
  private readonly contentPositionService = inject(ContentPositionService);

  readonly content = input.required<ItemContent>();
  readonly color = input<PanelColor>(PanelColorPresets.blue);

  /**
   * The template sees the members of the class, not the imports of the module.
   */
  protected readonly isOnlyHeard = isOnlyHeard;
  private readonly mainPosition = computed(() => this.content().style?.mainContentPosition ?? 'center');
  private readonly textPosition = computed(() => this.content().style?.textContentPosition ?? 'bottom-middle');
  /**
   * Without a picture the caption doesn't spread: `top-left` gives `1 / 1 / 2 / 4`, the top row
   * alone. An area that begins in row 1 also sets the class `top`, and so does a caption beside
   * the picture with `1 / 1 / 4 / 2`, though it reaches down all three rows.
   */
  protected readonly textArea = computed(() =>
    areaOf(this.contentPositionService.getTextContentPosition(this.mainPosition(), this.textPosition(), !!this.content().pictureContent)),
  );
  /**
   * Here the text object counts, not its words: a caption of blanks still takes its share of the
   * room. Without a text object the picture gets `1 / 1 / 4 / 4`, even if its position is
   * `top-left`.
   */
  protected readonly picturePlacement = computed(() =>
    this.contentPositionService.getMainContentPosition(this.mainPosition(), this.textPosition(), !!this.content().textContent),
  );
  protected readonly pictureArea = computed(() => areaOf(this.picturePlacement()));
}
