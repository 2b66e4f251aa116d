/*
 * Offers what can be done with a PDF: choose another file, turn it into pictures or have it
 * spoken, besides the shared buttons. The first goes through the file field, the second through
 * PdfInsertion and the third through ContentActions. A single text, speakTooltip, decides both
 * what the speak button says and whether it can be pressed.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import type { EditorContent } from '../../../model/editor/editor-content';
import { PdfInsertion } from '../../add-menu/pdf-insertion';
import { EditorSession } from '../../editor-session';
import { ContentActions } from '../content-actions';
import { contentDialogs } from '../content-dialogs';
import { ContentButtonsComponent } from '../shared/content-buttons.component';
import { FileFieldComponent } from '../shared/file-field.component';

/**
 * Serves as label and as sign that speaking is possible: the button is disabled as soon as the
 * tooltip differs from it. A reason against speaking therefore has to change the text.
 */
const SPEAK = 'Versprachlichung';

@Component({
  selector: 'frontend-pdf-row',
  imports: [Button, ContentButtonsComponent, FileFieldComponent, Tooltip],
  template: `
    <frontend-file-field buttonLabel="Bearbeiten" [content]="content()" />
    <frontend-content-buttons [content]="content()">
      <p-button
        ariaLabel="PDF zu Bildern"
        icon="custom-icon-picture"
        pTooltip="PDF zu Bildern"
        severity="secondary"
        [outlined]="true"
        (onClick)="pdfInsertion.convertPdfToImages(content())"
      />
      @if (dialogs.pdfVoiceover) {
        <!-- The tooltip says why it can't be pressed. -->
        <span [pTooltip]="speakTooltip()">
          <p-button
            icon="custom-icon-transcribe"
            severity="secondary"
            [ariaLabel]="speakTooltip()"
            [disabled]="speakTooltip() !== speak"
            [loading]="actions.transcribePdf.isRunning()"
            [outlined]="true"
            (onClick)="actions.transcribePdf.run(content())"
          />
        </span>
      }
    </frontend-content-buttons>
  `,
  styleUrl: '../shared/rows.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PdfRowComponent {
  private readonly session = inject(EditorSession);
  protected readonly actions = inject(ContentActions);
  protected readonly pdfInsertion = inject(PdfInsertion);

  readonly content = input.required<EditorContent<'PdfContent'>>();
  /**
   * The speak button is there only if this has an entry for pdfVoiceover.
   */
  protected readonly dialogs = contentDialogs;
  protected readonly speak = SPEAK;
  /** Says why a document can't be spoken: only the first area has a sound, and one at most. */
  protected readonly speakTooltip = this.session.asItIsNow(() => {
    // The sound is looked up in the PDF's own area. For an area with index 1 and no sound the text
    // becomes "Versprachlichung (Nicht im ersten Bereich)", and the button is off.
    const { cellIndex } = this.content();
    // Comes before the test of the index, so an area that has a sound is always given that reason,
    // whichever area it is. Without a page the lookup yields undefined and the index alone
    // decides.
    if (this.session.currentContentPage()?.layout.cells[cellIndex]?.mainAudio) return `${SPEAK} (Audio existiert bereits)`;
    return cellIndex === 0 ? SPEAK : `${SPEAK} (Nicht im ersten Bereich)`;
  });
}
