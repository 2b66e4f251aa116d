import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, type Observable } from 'rxjs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { UploadService } from '../../core/media/files/upload.service';
import type { CanvasEditorState } from '../../model/canvas/canvas-editor-state';
import type { ContentType } from '../../model/contents/content-type';
import type { ContentPage } from '../../model/editor/content-page';
import { boxTypes } from '../../model/editor/content-requests';
import type { EditorContent } from '../../model/editor/editor-content';
import { copyContents, duplicatePage } from '../pages/copy-page';
import { shapeOf } from './content-shape';

/** What can be chosen together with others, to be deleted or merged. */
const selectableTypes: readonly ContentType[] = ['PictureContent', ...boxTypes.filter((type) => type !== 'BoxedLinkContent')];

/** Keeps which contents are selected, and the page that was copied last: it can be pasted into other panels, too. */
@Injectable({ providedIn: 'root' })
export class EditorSelectionService {
  private readonly toastService = inject(ToastService);
  private readonly uploadService = inject(UploadService);
  private readonly selection = new BehaviorSubject<readonly EditorContent[]>([]);
  /** Gives a marked shape its usual look back. */
  private readonly unmark = new Map<EditorContent, () => void>();

  /** In the order in which they were selected. */
  readonly changeSelectedContents$: Observable<readonly EditorContent[]> = this.selection.asObservable();
  copiedContentPage?: ContentPage;

  get selectedContents(): readonly EditorContent[] {
    return this.selection.value;
  }

  /** Adds what the canvas has its handles around. Others than pictures and boxes can't be selected together. */
  selectElement(canvas: CanvasEditorState | undefined, page: ContentPage, reset = false, cellIndex = 0): void {
    if (reset) this.resetSelectedContents();
    const shape = canvas?.transformer?.nodes().at(-1);
    const content = shape && page.layout.cells[cellIndex]?.contents.find(({ id }) => id === shape.id());
    if (!content || !selectableTypes.includes(content.type) || this.selectedContents.includes(content)) return;
    this.mark(content);
    this.selection.next([...this.selectedContents, content]);
  }

  resetSelectedContents(): void {
    for (const unmark of this.unmark.values()) unmark();
    this.unmark.clear();
    this.selection.next([]);
  }

  removeContent(content: EditorContent): void {
    this.unmark.get(content)?.();
    this.unmark.delete(content);
    if (this.selectedContents.includes(content)) this.selection.next(this.selectedContents.filter((other) => other !== content));
  }

  /** Only sounds can be merged. */
  calculateMultiSelectionType(contents: readonly EditorContent[]): 'boxed-audio' | 'none' {
    return contents.length > 1 && contents.every(({ type }) => type === 'BoxedAudioContent') ? 'boxed-audio' : 'none';
  }

  /** @param pageIndex its place, counted from 0 */
  async copyPage(page: ContentPage, pageIndex: number, showMessage = true): Promise<void> {
    this.copiedContentPage = await duplicatePage(page);
    if (showMessage) this.toastService.info('Kopiert', `Seite ${pageIndex + 1} wurde erfolgreich kopiert`);
  }

  /** Fills a new page with copies of all that another one holds. They share no stored file. */
  duplicatePage(source: ContentPage, target: ContentPage): Promise<void> {
    return copyContents(source, target, this.uploadService);
  }

  private mark(content: EditorContent): void {
    const shape = shapeOf(content);
    if (!shape) return;
    const look = { stroke: shape.stroke(), strokeWidth: shape.strokeWidth(), strokeEnabled: shape.strokeEnabled() };
    const marked = { stroke: 'red', strokeEnabled: true, ...(content.type === 'PictureContent' && { strokeWidth: 1 }) };
    shape.setAttrs(marked);
    // Somebody may have given the box another look meanwhile.
    this.unmark.set(content, () => shape.stroke() === marked.stroke && shape.setAttrs(look));
  }
}
