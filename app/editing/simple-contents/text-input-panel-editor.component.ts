/*
 * Keeps the content of a panel with a text, a sound and a field for later answers, and works out
 * where text and field are placed. The text is changed here by replacing the content object,
 * whereas sounds, a first text and the removal of the panel are requested from the holder. Places
 * are read from the content's style but never written, as there is nothing here to choose them
 * with. Deletions are confirmed first if something would be lost.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, model, output } from '@angular/core';
import { Tooltip } from 'primeng/tooltip';
import { ContentPositionService } from '../../core/platform/browser/content-position.service';
import type { PanelColor } from '../../model/board/panel-color';
import type { QuestionContent } from '../../model/contents/question-content';
import type { TextContent } from '../../model/contents/text-content';
import { PanelColorPresets } from '../../model/options/panel-color-presets';
import { OverlayManager } from '../../shell/overlays/overlay-manager';
import { PanelContainerComponent } from '../../tasks/shared/panel-container.component';
import { AudioContentEditorComponent } from './audio-content-editor.component';
import { type AudioRequest, audioSources } from './requests';
import { injectRemoval, isFilledIn, isWritten } from './removal';
import { TextContentEditorComponent } from './text-content-editor.component';

/** A panel into which participants will write: it shows where. Its text and its sound are edited as in other panels. */
@Component({
  selector: 'dadez-ui-text-input-panel-editor',
  imports: [AudioContentEditorComponent, PanelContainerComponent, TextContentEditorComponent, Tooltip],
  templateUrl: './text-input-panel-editor.component.html',
  styleUrl: './simple-common-content-panel-editor.component.css',
  styles: `
    textarea {
      width: 100%;
      height: 100%;
      border: 1px solid #00000080;
      border-radius: var(--radius);
      background: #ffffff80;
      font-size: 2rem;
      resize: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { role: 'group' },
})
export class TextInputPanelEditorComponent {
  private readonly contentPositionService = inject(ContentPositionService);
  /**
   * Injects the dialogs, so it must be called while the component is being constructed.
   */
  private readonly removal = injectRemoval();

  readonly content = model.required<QuestionContent>();
  readonly deletable = input(true);
  readonly color = input<PanelColor>(PanelColorPresets.yellow);
  /** The panel's own sound can be heard now. */
  readonly isPlaying = input.required<boolean>();
  readonly requestAudioChange = output<AudioRequest>();
  readonly requestTextAdd = output<void>();
  readonly requestRemoval = output<void>();

  /**
   * Makes the shared list reachable for the template, which sees only members of the class.
   */
  protected readonly audioSources = audioSources;
  /** Text and field keep their places. */
  protected readonly noPositions = new OverlayManager();
  private readonly positions = computed(() => {
    // Each place has its own default, used when the style or just that one value is undefined.
    // Without a style the result is "center" for the field and "top-middle" for the text, whereas
    // SimpleCommonContentPanelEditorComponent puts the text at "bottom-middle".
    const { mainContentPosition = 'center', textContentPosition = 'top-middle' } = this.content().style ?? {};
    return [mainContentPosition, textContentPosition] as const;
  });
  protected readonly textPlacement = computed(() => this.contentPositionService.getTextContentPosition(...this.positions(), true));
  /**
   * The field takes the place that a picture has in other panels, and is therefore looked up as
   * the main content.
   */
  protected readonly fieldPlacement = computed(() => this.contentPositionService.getMainContentPosition(...this.positions(), true));

  /**
   * Text and sound are judged together: an untouched placeholder alone is no reason to ask, a
   * sound is.
   */
  protected remove(): void {
    this.removal(isFilledIn(this.content()), () => this.requestRemoval.emit());
  }

  /**
   * Judges the text alone, because the sound remains in the panel.
   */
  protected removeText(): void {
    this.removal(isWritten(this.content().textContent?.text ?? ''), () => this.updateTextContent(undefined));
  }

  /**
   * Undefined removes the text. The other parts are carried over into a new object, without which
   * the computed placements and the holder would see no change.
   */
  updateTextContent(textContent: TextContent | undefined): void {
    this.content.update((content) => ({ ...content, textContent }));
  }
}
