/*
 * Collects in signals what somebody ticks in the dialog and hands it over as one answer on
 * confirming. Computed signals derive from the ticks whether the AI takes part, whether confirming
 * is possible and what the button says. The box frame is a special case: its editor changes the
 * object in place, which no signal notices, so a JSON text taken at the start serves to find
 * changes. Frame and automatic playing get a value in the answer when they differ from their
 * start, so that whoever receives it can tell a choice from a default.
 */
import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { AccordionModule } from 'primeng/accordion';
import { Button } from 'primeng/button';
import { Popover } from 'primeng/popover';
import { TtsConfigurationComponent, type TtsSettings } from '../../audio/speech/tts-configuration.component';
import { injectDialog } from '../../core/dialogs/dialogs';
import { BoxedContentStyleResolver } from '../../core/resources/boxed-contents/boxed-content-style-resolver';
import { BoxedContentStyleService } from '../../core/resources/boxed-contents/boxed-content-style.service';
import type { BoxedContentStyle } from '../../model/boxed-contents/boxed-content-style';
import { BoxedContentStyleEditorComponent } from '../../staff-kit/box-frame/boxed-content-style-editor.component';
import { CheckRowComponent } from '../../staff-kit/check-row.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import type { PdfVoiceOverData, PdfVoiceOverSettings } from './pdf-dialogs';
import type { RecognitionOptions } from './pdf.service';

/**
 * Both members come from the same moment: the text is taken from the style before the editor gets
 * hold of it.
 */
interface Frame {
  /** Its editor changes it in place. */
  style: BoxedContentStyle;
  /** To compare it with. */
  before: string;
}

/** Asks what is to be spoken of a PDF document, and which boxes its pictures get. It makes none of it. */
@Component({
  selector: 'frontend-pdf-voiceover-dialog',
  imports: [
    AccordionModule,
    BoxedContentStyleEditorComponent,
    Button,
    CheckRowComponent,
    DialogFrameComponent,
    Popover,
    TtsConfigurationComponent,
  ],
  templateUrl: './pdf-voice-over-dialog.component.html',
  styles: `
    .below {
      padding-left: var(--space-4);
    }
    .hint {
      margin-bottom: var(--space-2);
    }
    .notice-text {
      max-width: min(30rem, 50vw);
    }
    ul {
      margin: var(--space) 0 0;
      padding-left: var(--space-3);
      list-style: disc;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PdfVoiceOverDialogComponent {
  private readonly styleResolver = inject(BoxedContentStyleResolver);
  private readonly styleService = inject(BoxedContentStyleService);
  protected readonly dialog = injectDialog<PdfVoiceOverData | undefined, PdfVoiceOverSettings>();
  protected readonly data: PdfVoiceOverData = this.dialog.data ?? { onlyFullText: false };

  /**
   * Without pictures the full text is the one thing to speak, so it starts out chosen and a voice
   * is enough to confirm.
   */
  protected readonly enableFullText = signal(this.data.onlyFullText);
  protected readonly enableTextBoxes = signal(false);
  protected readonly enableInputBoxes = signal(false);
  protected readonly enableCheckboxBoxes = signal(false);
  /**
   * Kept apart from the computed signal below, so that the choice comes back when the text boxes
   * are unticked and ticked again.
   */
  protected readonly isAiChosen = signal(false);
  /** A document must not leave the house for boxes that nobody wants any more. */
  protected readonly enableAiContentDetection = computed(() => this.isAiChosen() && this.enableTextBoxes());
  protected readonly additionalOptions = signal<RecognitionOptions>({});
  /**
   * For display: with the AI the assignment counts as chosen, but this is not written into the
   * additional options, which keep what was ticked by hand.
   */
  protected readonly assignPicturesToTextboxes = computed(
    () => this.enableAiContentDetection() || !!this.additionalOptions().assignPicturesToTextboxes,
  );
  /**
   * Read once, as the value that confirm() compares with.
   */
  private readonly startingAutoplay = !!this.data.panelSettings?.boxedContentAutoplay;
  protected readonly boxedContentAutoplay = signal(this.startingAutoplay);
  /**
   * Undefined as long as there is no usable voice, which blocks confirming.
   */
  protected readonly settings = signal<TtsSettings | undefined>(undefined);

  /** Follows the system's frame, which may still be on its way, until somebody changes it. */
  private readonly frame = linkedSignal<BoxedContentStyle, Frame>({
    source: () => this.styleResolver.resolve(undefined, this.data.panelSettings?.boxedContentStyle),
    computation: (found, previous) => {
      // A changed frame is kept when the source delivers another style later; otherwise a late
      // answer would wipe out what somebody has just edited.
      if (previous && isChanged(previous.value)) return previous.value;
      const style = this.styleService.clonePutBoxedContentStyleRequest(found);
      // The text is made from the clone itself and not from the style that was found, so a
      // difference made by cloning does not count as a change.
      return { style, before: JSON.stringify(style) };
    },
  });
  /**
   * With full text alone the frame is not even read, so no style is resolved for it.
   */
  protected readonly style = computed(() => (this.data.onlyFullText ? undefined : this.frame().style));

  protected readonly hasBoxes = computed(() => this.enableTextBoxes() || this.enableInputBoxes() || this.enableCheckboxBoxes());
  protected readonly canConfirm = computed(() => !!this.settings() && (this.enableFullText() || this.hasBoxes()));
  protected readonly confirmLabel = computed(() => {
    const [speak, makeBoxes] = ['Versprachlichen', 'Boxen erstellen'];
    // Text boxes are spoken too, so they count as speaking. Text boxes alone give
    // "Versprachlichen", checkboxes alone "Boxen erstellen", and text boxes with input fields both
    // names joined by "&".
    if (!this.enableInputBoxes() && !this.enableCheckboxBoxes()) return speak;
    return this.enableFullText() || this.enableTextBoxes() ? `${speak} & ${makeBoxes}` : makeBoxes;
  });

  protected confirm(): void {
    const settings = this.settings();
    // Checks again what the button shows, and narrows the type of the settings for the answer.
    if (!settings || !this.canConfirm()) return;
    const { onlyFullText, panelSettings, showAdditionalOptions } = this.data;
    const boxedContentAutoplay = this.boxedContentAutoplay();
    // Ticking twice ends at the starting value and is no change. Without panel settings there is
    // nothing to compare with, so nothing is reported.
    const isAutoplayChanged = !onlyFullText && !!panelSettings && boxedContentAutoplay !== this.startingAutoplay;
    // The frame is compared here and not in a computed signal, which would keep its old result
    // after a change in place. Spreading false adds nothing, so an unchanged boxedContentAutoplay
    // is missing from the answer altogether, while an unchanged boxedContentStyle is there as
    // undefined.
    this.dialog.close({
      enableFullText: this.enableFullText(),
      enableTextBoxes: this.enableTextBoxes(),
      enableInputBoxes: this.enableInputBoxes(),
      enableCheckboxBoxes: this.enableCheckboxBoxes(),
      enableAiContentDetection: this.enableAiContentDetection(),
      settings,
      additionalOptions: showAdditionalOptions ? this.additionalOptions() : undefined,
      boxedContentStyle: !onlyFullText && isChanged(this.frame()) ? this.frame().style : undefined,
      ...(isAutoplayChanged && { boxedContentAutoplay }),
    });
  }
}

/**
 * Compares by content: a border size set from its old value to 9 and back again counts as
 * unchanged.
 */
function isChanged({ style, before }: Frame): boolean {
  return JSON.stringify(style) !== before;
}
