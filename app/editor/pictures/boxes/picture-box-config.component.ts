/*
 * Sets up one picture box: its file, its transparency before the click, its scaling on a click and
 * its sound. The settings are written straight into the content record, and the session's
 * contentUpdate$ then tells the rest of the editor. Since the record stays the same object, the
 * values shown are derived through the session rather than by plain computed signals. Work on
 * files goes to ContentFiles, reading text aloud to BoxTools.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { Tooltip } from 'primeng/tooltip';
import type { Action } from '../../../core/dialogs/action';
import type { EditorContent } from '../../../model/editor/editor-content';
import type { BoxedPictureContentRecord } from '../../../model/mappers/records/boxed-content.record';
import { SliderFieldComponent } from '../../../staff-kit/number-input/slider-field.component';
import { SwitchRowComponent } from '../../../staff-kit/switch-row.component';
import { EditorAudioConfigComponent, type TakeSound } from '../../../editing/audio-config/editor-audio-config.component';
import { EditorSession } from '../../editor-session';
import { ContentFiles } from '../../properties/content-files';
import { getPictureBoxFileNameAudio } from '../../properties/file-names';
import { ContentButtonsComponent } from '../../properties/shared/content-buttons.component';
import { FileFieldComponent } from '../../properties/shared/file-field.component';
import { BoxTools } from '../tools/box-tools';
import { PictureButtonsComponent } from '../picture-buttons.component';

/** A picture on a picture, and the sound that it may play. */
@Component({
  selector: 'frontend-editor-picture-box-config',
  imports: [
    ContentButtonsComponent,
    EditorAudioConfigComponent,
    FileFieldComponent,
    PictureButtonsComponent,
    SliderFieldComponent,
    SwitchRowComponent,
    Tooltip,
  ],
  template: `
    <frontend-file-field [content]="content()" />
    <frontend-content-buttons [content]="content()">
      <frontend-picture-buttons [content]="content()" />
    </frontend-content-buttons>
    <frontend-switch-row
      label="Transparent"
      pTooltip="Bild vor dem Klicken transparent anzeigen"
      [checked]="record().transparencyMode"
      (checkedChange)="change({ transparencyMode: $event })"
    />
    <frontend-slider-field
      label="Klick-Skalierung"
      suffix="%"
      [max]="100"
      [min]="0"
      [step]="1"
      [value]="scalingPercent()"
      (valueChange)="change({ scaling: $event / 100 })"
    />
    <frontend-editor-audio-config
      [forwardDeletion]="true"
      [cellIndex]="content().cellIndex"
      [content]="content().content.audioContent ?? null"
      [contentUpdate$]="session.contentUpdate$"
      [currentContentPage]="session.currentContentPage()"
      [fileName]="audioName()"
      [forwardSelection]="files.useMediapool()"
      [takeFile]="takeFile"
      [konvaData]="session.konvaData()"
      [readText]="readText"
      (changedEvent)="session.contentUpdate$.next()"
      (forwardedDeletion)="files.removeSound(content())"
      (forwardedSelection)="files.chooseFile(content(), 'Audio')"
    />
  `,
  styleUrl: '../../properties/shared/rows.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PictureBoxConfigComponent {
  /**
   * Has to be the first of the fields that use it: the derived values below call it while the
   * component is being built.
   */
  protected readonly session = inject(EditorSession);
  protected readonly files = inject(ContentFiles);
  private readonly boxTools = inject(BoxTools);

  readonly content = input.required<EditorContent<'BoxedPictureContent'>>();
  /**
   * An arrow function, because the audio part gets it as a value and calls it without this
   * component. The content is read at the time of the call, so a sound goes to the box that is
   * shown then.
   */
  protected readonly takeFile: TakeSound = (file, transcription) => this.files.onFileChanged(file, this.content(), transcription);
  /**
   * Binds the shared tool to this box. Whether it is running is passed on from the tool itself, so
   * this component keeps no state of its own for it.
   */
  protected readonly readText: Action = {
    run: () => this.boxTools.readText.run(this.content()),
    isRunning: this.boxTools.readText.isRunning,
  };
  protected readonly record = this.session.asItIsNow(() => this.content().content);
  /**
   * The record holds a fraction, the slider shows whole percent. Rounding is needed because 0.29 *
   * 100 gives 28.999999999999996, which becomes 29; the slider writes 29 / 100 back. A missing
   * scaling counts as 0.
   */
  protected readonly scalingPercent = this.session.asItIsNow(() => Math.round((this.content().content.scaling || 0) * 100));
  /**
   * Depends on the page as well as on the box, and takes for granted that a page is open.
   */
  protected readonly audioName = this.session.asItIsNow(() =>
    getPictureBoxFileNameAudio(this.session.currentContentPage()!, this.content()),
  );

  /**
   * Overwrites just the keys that are passed and leaves the others alone. A key passed with
   * undefined does overwrite.
   */
  protected change(changes: Partial<BoxedPictureContentRecord>): void {
    Object.assign(this.content().content, changes);
    // Comes after the assignment, so that whoever listens reads the new values. Without it the
    // change would be in the record, but nobody would be told.
    this.session.contentUpdate$.next();
  }
}
