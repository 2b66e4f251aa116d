/*
 * Shows a row of tools for one text, provided that the text has a style; without one the pop-up
 * stays empty. A new look is written into the model and so reaches the holder as a content change.
 * Speech and removal are passed on as outputs, while the choice of a place opens in a second
 * overlay that the holder supplies. Whether that choice is offered depends on the disabled
 * options.
 */
import { ChangeDetectionStrategy, Component, computed, input, model, output } from '@angular/core';
import type { TextContent, TextStyle } from '../../model/contents/text-content';
import { OverlayBaseComponent } from '../../shell/overlays/overlay-base.component';
import type { OverlayManager } from '../../shell/overlays/overlay-manager';
import { TextStyleToolsComponent } from './text-style-tools.component';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';

/** Changes how a text looks and where it stands, has it spoken, and removes it. */
@Component({
  selector: 'dadez-ui-text-content-editor-overlay',
  imports: [Button, OverlayBaseComponent, TextStyleToolsComponent, Tooltip],
  template: `
    <!-- Below a text that keeps its place nobody writes anything here. -->
    <frontend-overlay-base [isAbove]="hasPosition()" [manager]="manager()">
      @if (content().style; as style) {
        <div class="row">
          <frontend-text-style-tools [look]="style" (lookChange)="restyle($event)" />
          <p-button
            severity="secondary"
            ariaLabel="Versprachlichung"
            pTooltip="Versprachlichung"
            icon="custom-icon-transcribe"
            [outlined]="true"
            (onClick)="openTTS.emit(content().text)"
          />
          <!-- The tooltip is also there when the button is disabled, to say why. -->
          <span [pTooltip]="positionLabel()">
            <p-button
              severity="secondary"
              icon="custom-icon-position"
              [ariaLabel]="positionLabel()"
              [disabled]="!hasPosition()"
              [outlined]="true"
              (onClick)="choosePosition($event)"
            />
          </span>
          <p-button
            severity="secondary"
            ariaLabel="Text entfernen"
            pTooltip="Text entfernen"
            icon="custom-icon-delete"
            [outlined]="true"
            (onClick)="removeText()"
          />
        </div>
      }
    </frontend-overlay-base>
  `,
  styleUrl: './overlay-row.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextContentEditorOverlayComponent {
  readonly manager = input.required<OverlayManager>();
  /**
   * The text in here may be older than what has just been written. TextContentEditorComponent
   * therefore takes only the style from a change and keeps its own text.
   */
  readonly content = model.required<TextContent>();
  /** Opens the choice of the text's place. */
  readonly positionOverlay = input.required<OverlayManager>();
  /** "position": the text stands where it stands. */
  readonly disabledOptions = input<readonly string[]>([]);
  /** Somebody wants another place for the text. */
  readonly editText = output<void>();
  /**
   * Carries the text as this component last received it.
   */
  readonly openTTS = output<string>();
  readonly remove = output<void>();

  /**
   * With ['position'] the button is disabled and the pop-up's isAbove is false; with an empty list
   * both are the other way round.
   */
  protected readonly hasPosition = computed(() => !this.disabledOptions().includes('position'));
  /**
   * Serves as tooltip and as spoken label, so both give the reason when the button is disabled.
   */
  protected readonly positionLabel = computed(() => (this.hasPosition() ? 'Position anpassen' : 'Position kann nicht angepasst werden'));

  /**
   * Merges into the present style: { color: '#ff0000' } leaves the font as it is.
   */
  protected restyle(changes: Partial<TextStyle>): void {
    this.content.update((content) => ({ ...content, style: { ...content.style, ...changes } }));
  }

  /**
   * Outputs call their listeners at once, so whoever listens has reacted before the choice of
   * places is toggled. The click event goes along because the manager's toggle takes it.
   */
  protected choosePosition(event: Event): void {
    this.editText.emit();
    this.positionOverlay().toggle(event);
  }

  /**
   * The toolbar hides in either case, even if the holder asks first and the text stays after all.
   */
  protected removeText(): void {
    this.remove.emit();
    this.manager().hide();
  }
}
