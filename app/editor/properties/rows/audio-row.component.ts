/*
 * Connects the shared sound editor to a sound that belongs to a page and not to a box. The
 * template passes the state of the session down and sends events back: changes are announced
 * through `contentUpdate$`, while deletion and the choice of a file go to the services that the
 * table provides to its rows. Deleting here removes the whole content, as it is nothing but its
 * sound.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { wordsOf } from '../../../core/media/sound/speech-renewal';
import type { EditorContent } from '../../../model/editor/editor-content';
import { EditorAudioConfigComponent, type TakeSound } from '../../../editing/audio-config/editor-audio-config.component';
import { EditorSession } from '../../editor-session';
import { soundOf } from '../../saving/page-speech';
import { ContentActions } from '../content-actions';
import { ContentFiles } from '../content-files';
import { getFileName } from '../file-names';

/** The sound of the page. That of a tile can speak the tile's name by itself. */
@Component({
  selector: 'frontend-audio-row',
  imports: [EditorAudioConfigComponent],
  template: `
    <frontend-editor-audio-config
      [forwardDeletion]="true"
      [cellIndex]="content().cellIndex"
      [content]="content().content"
      [contentUpdate$]="session.contentUpdate$"
      [currentContentPage]="session.currentContentPage()"
      [fileName]="fileName()"
      [forwardSelection]="files.useMediapool()"
      [takeFile]="takeFile"
      [textToSpeak]="textToSpeak()"
      [takeAutomatic]="takeAutomatic"
      [isAutomaticTransitionAudio]="!!session.settings()?.isAutomaticTransitionAudio"
      [pageMode]="session.pageMode()"
      (changedEvent)="session.contentUpdate$.next()"
      (forwardedDeletion)="actions.removeContent(content())"
      (forwardedSelection)="files.chooseFile(content())"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AudioRowComponent {
  protected readonly session = inject(EditorSession);
  protected readonly actions = inject(ContentActions);
  protected readonly files = inject(ContentFiles);

  readonly content = input.required<EditorContent<'AudioContent'>>();
  /**
   * Handed down as an input and called later without this component, so it has to be an arrow
   * function to keep `this`. It reads `content()` when it is called and so takes the content that
   * the row has by then.
   */
  protected readonly takeFile: TakeSound = (file, transcription) => this.files.onFileChanged(file, this.content(), transcription);
  protected readonly takeAutomatic = (isAutomatic: boolean) => this.actions.setAutomaticTransitionAudio(isAutomatic);
  /**
   * `session` must be declared above this field, as initializers run from top to bottom. A
   * required input throws when it is read before it is set, which is why `content()` is read
   * inside the function. Without a sound, the falsy result of `soundOf` is passed on and `wordsOf`
   * isn't called.
   */
  protected readonly textToSpeak = this.session.asItIsNow(() => {
    const sound = soundOf(this.content(), this.session.currentContentPage()!);
    return sound && wordsOf(sound);
  });
  protected readonly fileName = this.session.asItIsNow(() => getFileName(this.session.currentContentPage()!, this.content()));
}
