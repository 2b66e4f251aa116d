/*
 * Shows the two files of a picture box: the picture with its field and buttons, and below it the
 * sound editor. Both work on the same content, so each call has to make clear which file is meant.
 * The sound editor asks for 'Audio' when a file is chosen, the word by which `FileChangeService`
 * recognises a sound from the media pool; a file from the device is recognised by its type.
 * Deleting in the sound editor calls `removeSound`, so the box and its picture stay.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import type { EditorContent } from '../../../model/editor/editor-content';
import { EditorAudioConfigComponent } from '../../audio-config/editor-audio-config.component';
import { EditorSession } from '../../editor-session';
import { ContentActions } from '../content-actions';
import { ContentFiles } from '../content-files';
import { getPictureBoxFileNameAudio } from '../file-names';
import { ContentButtonsComponent } from '../shared/content-buttons.component';
import { FileFieldComponent } from '../shared/file-field.component';

/** A picture on a picture, and the sound that it may play. */
@Component({
  selector: 'frontend-boxed-picture-row',
  imports: [Button, ContentButtonsComponent, EditorAudioConfigComponent, FileFieldComponent, Tooltip],
  template: `
    <frontend-file-field [content]="content()" />
    <frontend-content-buttons [content]="content()">
      <p-button
        icon="custom-icon-image-cam-add"
        severity="secondary"
        pTooltip="Foto aufnehmen"
        ariaLabel="Foto aufnehmen"
        [outlined]="true"
        (onClick)="files.takePhoto(content())"
      />
    </frontend-content-buttons>
    <frontend-editor-audio-config
      [forwardDeletion]="true"
      [cellIndex]="content().cellIndex"
      [content]="content().content.audioContent"
      [contentUpdate$]="session.contentUpdate$"
      [currentContentPage]="session.currentContentPage()"
      [fileName]="audioName()"
      [forwardSelection]="files.useMediapool()"
      (changedEvent)="session.contentUpdate$.next()"
      (fileChangedEvent)="files.onFileChanged($event, content())"
      (forwardedDeletion)="files.removeSound(content())"
      (forwardedSelection)="files.chooseFile(content(), 'Audio')"
    />
  `,
  styleUrl: '../shared/rows.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BoxedPictureRowComponent {
  protected readonly session = inject(EditorSession);
  protected readonly actions = inject(ContentActions);
  protected readonly files = inject(ContentFiles);

  readonly content = input.required<EditorContent<'BoxedPictureContent'>>();
  /**
   * The usual `getFileName` would give the name of the picture, as it looks under the id of the
   * box. The sound is found by entries whose `referenceId` is that id, the last one counting, and
   * else in the stored information: 'bell' and 'mp3' become 'bell.mp3'. With none of these, the
   * name is empty.
   */
  protected readonly audioName = this.session.asItIsNow(() =>
    getPictureBoxFileNameAudio(this.session.currentContentPage()!, this.content()),
  );
}
