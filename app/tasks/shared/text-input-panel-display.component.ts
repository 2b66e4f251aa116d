/*
 * Lays out a caption and a text field in one grid and passes what is typed on through the two-way
 * `text` model. The grid areas of both come from the positions in the item's style, so either can
 * stand above or beside the other. The field's accessible name is built from the caption and, if
 * there is one, the question outside.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, model } from '@angular/core';
import { ContentPositionService } from '../../core/platform/browser/content-position.service';
import { ReachableDirective } from '../../interaction/reachable.directive';
import type { PanelColor } from '../../model/board/panel-color';
import { PanelColorPresets } from '../../model/options/panel-color-presets';
import { type ItemContent, areaOf } from './item-placement';
import { PanelContainerComponent } from './panel-container.component';
import { TextContentDisplayComponent } from './text-content-display.component';

/** An item that is answered in writing: a caption and a field on a coloured panel. */
@Component({
  selector: 'dadez-ui-text-input-panel-display',
  imports: [PanelContainerComponent, ReachableDirective, TextContentDisplayComponent],
  template: `
    <dadez-ui-panel-container [color]="color()">
      <div class="tile">
        <div class="contents">
          @if (content().textContent; as caption) {
            <dadez-ui-text-content-display class="caption" [content]="caption" [style.grid-area]="captionArea()" />
          }
          <textarea
            #field
            class="main"
            rows="5"
            cols="30"
            [attr.aria-label]="label()"
            [reachable]="disabled() ? undefined : 'Textfeld ' + label()"
            [disabled]="disabled()"
            [value]="text()"
            [style.grid-area]="fieldArea()"
            (input)="text.set(field.value)"
          ></textarea>
        </div>
        <ng-content />
      </div>
    </dadez-ui-panel-container>
  `,
  styleUrl: './item-tile.css',
  styles: `
    textarea {
      width: 100%;
      min-height: 0;
      padding: var(--space);
      border: 2px solid var(--text);
      border-radius: var(--radius);
      background: #ffffff80;
      font-size: 2rem;
      resize: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextInputPanelDisplayComponent {
  private readonly contentPositionService = inject(ContentPositionService);

  readonly content = input.required<ItemContent>();
  /** What is asked, where that stands outside. */
  readonly question = input('');
  readonly color = input<PanelColor>(PanelColorPresets.yellow);
  /**
   * Besides locking the field, this takes away its `reachable` label.
   */
  readonly disabled = input(false);
  /** The answer. */
  readonly text = model.required<string>();

  /**
   * An empty caption counts as missing, so the name falls back to 'Antwort'. Behind a question the
   * caption loses its closing colon: 'Wer ist das?' and 'Name: ' give 'Wer ist das? Name'. Without
   * a question the caption stays as it is.
   */
  protected readonly label = computed(() => {
    const caption = this.content().textContent?.text || 'Antwort';
    return this.question() ? `${this.question()} ${caption.replace(/:\s*$/, '')}` : caption;
  });
  /**
   * Both positions need a default, as an item may come without a style: then the caption is placed
   * as 'top-middle' and the field as 'center'.
   */
  private readonly mainPosition = computed(() => this.content().style?.mainContentPosition ?? 'center');
  private readonly textPosition = computed(() => this.content().style?.textContentPosition ?? 'top-middle');
  /** The field always counts as the item's main content. */
  protected readonly captionArea = computed(() =>
    areaOf(this.contentPositionService.getTextContentPosition(this.mainPosition(), this.textPosition(), true)),
  );
  /**
   * Here the last argument depends on the caption, because the template leaves that out when there
   * is no text content.
   */
  protected readonly fieldArea = computed(() =>
    areaOf(this.contentPositionService.getMainContentPosition(this.mainPosition(), this.textPosition(), !!this.content().textContent)),
  );
}
