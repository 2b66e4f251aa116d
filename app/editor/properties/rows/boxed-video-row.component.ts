/*
 * Shows the properties of both kinds of video box and picks the controls by the type of the
 * content. A box with a file has a file field and a button to record; one with a web video has the
 * switch for enlarging and, if there is a dialog for it, a button to edit. The switches read from
 * `record` and write through `change`, which alters the content and then announces it.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import type { EditorContent } from '../../../model/editor/editor-content';
import { SwitchRowComponent } from '../../../staff-kit/switch-row.component';
import { EditorSession } from '../../editor-session';
import { ContentActions } from '../content-actions';
import { contentDialogs } from '../content-dialogs';
import { ContentFiles } from '../content-files';
import { ContentButtonsComponent } from '../shared/content-buttons.component';
import { FileFieldComponent } from '../shared/file-field.component';

/** A video on a picture: a file, or one of another site. */
@Component({
  selector: 'frontend-boxed-video-row',
  imports: [Button, ContentButtonsComponent, FileFieldComponent, FormsModule, SwitchRowComponent, Tooltip],
  template: `
    @let box = content();
    @if (box.type === 'BoxedVideoContent') {
      <frontend-file-field [content]="box" />
    } @else {
      <frontend-switch-row
        label="Vergrößern"
        pTooltip="Video beim Abspielen automatisch vergrößern"
        [checked]="record().autoFullscreen"
        (checkedChange)="change({ autoFullscreen: $event })"
      />
    }
    <frontend-switch-row
      label="Transparent"
      pTooltip="Video vor dem Abspielen transparent anzeigen"
      [checked]="record().transparencyMode"
      (checkedChange)="change({ transparencyMode: $event })"
    />
    <frontend-content-buttons [content]="box">
      @if (box.type === 'BoxedVideoContent') {
        <p-button
          icon="custom-icon-video-cam"
          severity="secondary"
          pTooltip="Video aufnehmen"
          ariaLabel="Video aufnehmen"
          [outlined]="true"
          (onClick)="files.recordVideo(box)"
        />
      }
      @if (box.type === 'BoxedWebVideoContent' && dialogs.boxedClip) {
        <p-button label="Bearbeiten" severity="secondary" [outlined]="true" (onClick)="actions.edit(box, 'boxedClip')" />
      }
    </frontend-content-buttons>
  `,
  styleUrl: '../shared/rows.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BoxedVideoRowComponent {
  private readonly session = inject(EditorSession);
  protected readonly actions = inject(ContentActions);
  protected readonly files = inject(ContentFiles);

  readonly content = input.required<EditorContent<'BoxedVideoContent' | 'BoxedWebVideoContent'>>();
  protected readonly dialogs = contentDialogs;
  /**
   * The default comes first, so a value in the content wins: { transparencyMode: true } becomes {
   * autoFullscreen: false, transparencyMode: true }. This is a copy for reading; writing to it
   * would not reach the content.
   */
  protected readonly record = this.session.asItIsNow(() => ({ autoFullscreen: false, ...this.content().content }));

  protected change(changes: { autoFullscreen?: boolean; transparencyMode?: boolean }): void {
    // Changes the content in place and leaves the settings that aren't named as they are: `{
    // transparencyMode: true }` doesn't touch `autoFullscreen`. The `content` signal keeps the
    // same object and so doesn't report the change; `contentUpdate$` has to do it, and after the
    // assignment, because its subscribers can run at once and would otherwise read the old values.
    Object.assign(this.content().content, changes);
    this.session.contentUpdate$.next();
  }
}
