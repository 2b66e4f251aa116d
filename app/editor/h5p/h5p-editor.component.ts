/*
 * Loads the H5P editor into an iframe and stores what is made there. Once rendered, it fetches the
 * model, opens the frame with it and turns the status to ready, which makes the iframe visible.
 * Saving goes the other way: content is read from the frame, then sent to the service under an id
 * of its own, which is remembered for further saves.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  afterNextRender,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { UploadService } from '../../core/media/files/upload.service';
import type { H5pSavedContent } from '../../core/resources/tasks/h5p-edit-model';
import { H5pTaskGuessService } from '../../core/resources/tasks/h5p-task-guess.service';
import { LoadStateComponent } from '../../shell/loading/load-state.component';
import { H5pFiles } from '../../tasks/h5p/h5p-files';
import { H5pEditorFrame } from './h5p-editor-frame';

/** The editor that the H5P service brings, for a new or a stored content. */
@Component({
  selector: 'frontend-h5p-editor-component',
  imports: [LoadStateComponent],
  template: `
    <iframe #frame title="H5P-Editor" [class.ready]="status() === 'ready'"></iframe>
    @if (status() === 'failed') {
      <frontend-load-state state="failed" text="Der H5P-Editor konnte nicht geladen werden." (retry)="load()" />
    } @else if (status() === 'loading') {
      <frontend-load-state state="loading" text="Der H5P-Editor wird geladen" />
    }
  `,
  styles: `
    :host {
      display: flex;
      position: relative;
      flex: 1;
      flex-direction: column;
      min-height: 0;
    }
    iframe {
      position: absolute;
      inset: 0;
      width: 100%;
      height: 100%;
      border: 0;
      visibility: hidden;
    }
    .ready {
      visibility: visible;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class H5pEditorComponent {
  private readonly h5pTaskGuessService = inject(H5pTaskGuessService);
  private readonly uploadService = inject(UploadService);
  private readonly files = inject(H5pFiles);
  private readonly frame = viewChild.required<ElementRef<HTMLIFrameElement>>('frame');
  private readonly destroyRef = inject(DestroyRef);

  /** Absent: a new content. */
  readonly contentId = input<string>();
  readonly status = signal<'loading' | 'failed' | 'ready'>('loading');

  /** What this editor has made. */
  private savedContentId?: string;
  /**
   * Unset until the frame has opened, which is why isTouched answers false and save refuses before
   * that.
   */
  private editor?: H5pEditorFrame;

  constructor() {
    // Loading needs the iframe element, which exists only after rendering.
    afterNextRender(() => void this.load());
  }

  isTouched(): boolean {
    return !!this.editor?.isTouched();
  }

  /**
   * Stores a content of its own: pages show the one that was opened until they refer to this one. Fails when a field is
   * missing, or when the service has stored nothing.
   */
  async save(): Promise<H5pSavedContent & { contentId: string }> {
    if (!this.editor) throw new Error('The H5P editor has not been loaded');
    // Read before anything is copied, so a missing field fails without leaving a copy at the
    // service.
    const draft = await this.editor.getContent();
    const openedId = this.contentId();
    // The copy is made once and remembered at once, even if the save after it fails. Opened as '7'
    // and copied to '12', a second attempt writes to '12' again.
    if (openedId) this.savedContentId ??= await firstValueFrom(this.uploadService.cloneH5pContent(openedId));
    const saved = await this.h5pTaskGuessService.save(this.savedContentId ?? 'new', draft);
    const { contentId } = saved;
    if (!contentId) throw new Error('The H5P service has stored nothing');
    // A new content is sent as 'new' the first time; with the id kept, the next save changes it
    // instead of making another.
    this.savedContentId = contentId;
    return { ...saved, contentId };
  }

  /**
   * Also runs on retry and fills the same iframe again. Failures end in the status, so the promise
   * doesn't reject and may be left unawaited.
   */
  protected async load(): Promise<void> {
    this.status.set('loading');
    try {
      const model = await this.h5pTaskGuessService.getEdit(this.contentId() ?? 'new');
      // The dialog may have been closed during the request, and then there is no frame left to
      // fill.
      if (this.destroyRef.destroyed) return;
      const addressOf = (path: string) => this.files.addressOf(path);
      this.editor = await H5pEditorFrame.open(this.frame().nativeElement, model, this.contentId(), addressOf);
      this.status.set('ready');
    } catch (error) {
      console.error('The H5P editor is not shown:', error);
      this.status.set('failed');
    }
  }
}
