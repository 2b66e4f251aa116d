/*
 * Shows the shared sound editor for a box that plays a sound, with what a box has beyond the sound
 * of a page: reading its text aloud, its style and its turn in the playback. The sound lies one
 * level deeper than in an AudioContent, so `audio` fetches it and creates it in the content itself
 * when it is missing. What the editor changes on that object therefore changes the box. Files,
 * deletion and dialogs concern the whole box and get `content()`.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import type { Action } from '../../../core/dialogs/action';
import type { EditorContent } from '../../../model/editor/editor-content';
import { EditorAudioConfigComponent, type TakeSound } from '../../../editing/audio-config/editor-audio-config.component';
import { createAudio } from '../../../editing/content-kinds/audio/audio-kind';
import { EditorSession } from '../../editor-session';
import { ContentActions } from '../content-actions';
import { ContentFiles } from '../content-files';
import { contentDialogs } from '../content-dialogs';
import { BoxTools } from '../../pictures/tools/box-tools';
import { getFileName } from '../file-names';

@Component({
  selector: 'frontend-boxed-audio-row',
  imports: [EditorAudioConfigComponent],
  template: `
    <frontend-editor-audio-config
      [forwardDeletion]="true"
      [cellIndex]="content().cellIndex"
      [content]="audio()"
      [contentUpdate$]="session.contentUpdate$"
      [currentContentPage]="session.currentContentPage()"
      [fileName]="fileName()"
      [forwardSelection]="files.useMediapool()"
      [takeFile]="takeFile"
      [konvaData]="session.konvaData()"
      [readText]="readText"
      [showBoxedContentStyleButton]="!!dialogs.frame"
      [showPlaybackOrderButton]="!!dialogs.playOrder"
      (boxedContentPlayDialogOpened)="actions.onOpenBoxedPlayDialog(content())"
      (boxedContentStyleDialogOpened)="actions.onOpenBoxedStyleDialog(content())"
      (changedEvent)="session.contentUpdate$.next()"
      (forwardedDeletion)="actions.removeContent(content())"
      (forwardedSelection)="files.chooseFile(content())"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BoxedAudioRowComponent {
  protected readonly session = inject(EditorSession);
  protected readonly actions = inject(ContentActions);
  protected readonly files = inject(ContentFiles);
  private readonly boxTools = inject(BoxTools);

  readonly content = input.required<EditorContent<'BoxedAudioContent'>>();
  protected readonly takeFile: TakeSound = (file, transcription) => this.files.onFileChanged(file, this.content(), transcription);
  /**
   * Wraps the tool, whose `run` needs a content, into an action that needs none. The box is looked
   * up at the time of the call, but `isRunning` is taken over once from the tool and isn't tied to
   * this box.
   */
  protected readonly readText: Action = {
    run: () => this.boxTools.readText.run(this.content()),
    isRunning: this.boxTools.readText.isRunning,
  };
  /**
   * A template sees just the members of its class, so the imported object needs a field. The
   * buttons for style and playback order appear when `frame` and `playOrder` are set in it.
   */
  protected readonly dialogs = contentDialogs;
  /** A box may have lost its sound, or never had one. */
  protected readonly audio = computed(() => (this.content().content.audioContent ??= createAudio('')));
  /**
   * Needs a current page: `getFileName` takes the page apart and would throw on undefined. A new
   * file's name goes before that of a cloned one, and that before the stored one.
   */
  protected readonly fileName = this.session.asItIsNow(() => getFileName(this.session.currentContentPage()!, this.content()));
}
