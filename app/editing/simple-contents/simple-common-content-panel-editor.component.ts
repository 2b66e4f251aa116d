/*
 * Holds one panel's content as a model and derives from it where picture and text are placed.
 * Changes to text and places are written as new content objects, which the holder receives through
 * the model. Pictures, sounds, a first text and the removal of the whole panel are only requested
 * by outputs. Both kinds of deletion pass through the same question, which is skipped when nothing
 * written or made would be lost.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, model, output } from '@angular/core';
import { Tooltip } from 'primeng/tooltip';
import { ContentPositionService } from '../../core/platform/browser/content-position.service';
import type { PanelColor } from '../../model/board/panel-color';
import type { ContentStyle } from '../../model/contents/content-style';
import type { QuestionContent } from '../../model/contents/question-content';
import type { TextContent } from '../../model/contents/text-content';
import { PanelColorPresets } from '../../model/options/panel-color-presets';
import { OverlayManager } from '../../shell/overlays/overlay-manager';
import { PanelContainerComponent } from '../../tasks/shared/panel-container.component';
import { AudioContentEditorComponent } from './audio-content-editor.component';
import { ContentPositionSelectorOverlayComponent } from './content-position-selector-overlay.component';
import { PictureContentEditorComponent } from './picture-content-editor.component';
import { type AudioRequest, type PictureRequest, type Tool, audioSources } from './requests';
import { injectRemoval, isFilledIn, isWritten } from './removal';
import { TextContentEditorComponent } from './text-content-editor.component';

/**
 * A panel with a picture, a text and a sound, edited where it stands. Texts and places it writes itself. For everything that
 * needs a file, a dialog or a service it asks its holder, who writes the result into the content.
 */
@Component({
  selector: 'dadez-ui-simple-common-content-panel-editor',
  imports: [
    AudioContentEditorComponent,
    ContentPositionSelectorOverlayComponent,
    PanelContainerComponent,
    PictureContentEditorComponent,
    TextContentEditorComponent,
    Tooltip,
  ],
  templateUrl: './simple-common-content-panel-editor.component.html',
  styleUrl: './simple-common-content-panel-editor.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { role: 'group' },
})
export class SimpleCommonContentPanelEditorComponent {
  private readonly contentPositionService = inject(ContentPositionService);
  /**
   * Has to be called in a field or the constructor, because it injects the dialogs.
   */
  private readonly removal = injectRemoval();

  readonly content = model.required<QuestionContent>();
  readonly deletable = input(true);
  readonly color = input<PanelColor>(PanelColorPresets.blue);
  /** Where pictures lie that have no whole address of their own. */
  readonly imageBasePath = input.required<string>();
  /** The panel's own sound can be heard now. */
  readonly isPlaying = input.required<boolean>();
  readonly requestPictureChange = output<PictureRequest>();
  readonly requestAudioChange = output<AudioRequest>();
  readonly requestTextAdd = output<void>();
  readonly requestRemoval = output<void>();

  protected readonly audioSources = audioSources;
  /**
   * Shares the tooltip "Datei hochladen" with the first audio source; the name tells the two apart
   * when they are read out.
   */
  protected readonly pictureSources: readonly Tool<PictureRequest>[] = [
    { action: 'file', label: 'Datei hochladen', name: 'Bilddatei hochladen', icon: 'custom-icon-upload-file' },
    { action: 'photo', label: 'Foto machen', icon: 'custom-icon-image-cam-add' },
  ];
  /**
   * Unlike managers from supervisedOverlay(), these two are not registered with the supervisor
   * here.
   */
  protected readonly textPosition = new OverlayManager();
  protected readonly picturePosition = new OverlayManager();

  /**
   * The usual places are only assumed for display. They enter the content with the first move, not
   * before.
   */
  protected readonly style = computed(
    (): ContentStyle => this.content().style ?? { mainContentPosition: 'center', textContentPosition: 'bottom-middle' },
  );
  /**
   * Main place first, then text place: the pair is spread into the arguments of the position
   * service. "as const" keeps it a tuple, without which the spread would not compile.
   */
  protected readonly positions = computed(() => [this.style().mainContentPosition, this.style().textContentPosition] as const);
  /** Both keep their places while one is missing: there it can be added. */
  protected readonly textPlacement = computed(() => this.contentPositionService.getTextContentPosition(...this.positions(), true));
  protected readonly picturePlacement = computed(() => this.contentPositionService.getMainContentPosition(...this.positions(), true));

  /**
   * Looks at the whole panel: with nothing but "Neuer Text" in it the request goes out at once,
   * with a sound beside that text the dialog comes first.
   */
  protected remove(): void {
    this.removal(isFilledIn(this.content()), () => this.requestRemoval.emit());
  }

  /**
   * Only the text counts here, since picture and sound stay. "Antwort 3" goes without a question,
   * "Antwort 3 stimmt" does not.
   */
  protected removeText(): void {
    this.removal(isWritten(this.content().textContent?.text ?? ''), () => this.setText(undefined));
  }

  /**
   * Replaces the content object instead of changing it, because signals compare by reference.
   * Picture, sound and style are carried over as they are.
   */
  protected setText(textContent: TextContent | undefined): void {
    this.content.update((content) => ({ ...content, textContent }));
  }

  /**
   * Writes both places even if one is changed. For a panel without a style, a move of the text to
   * "top-middle" stores "center" for the main content along with it.
   */
  protected move(change: Partial<ContentStyle>): void {
    this.content.update((content) => ({ ...content, style: { ...this.style(), ...change } }));
  }
}
