/*
 * Listens for key presses in the whole document and hands them to the canvas, unless there is none
 * or the press belongs to a field, a text box or a dialog. What passes goes to KonvaEventService
 * for moving the selected boxes, and Delete also takes the selected contents off the page. Page,
 * canvas and selection are read from the session at each press, so nothing is kept here between
 * presses.
 */
import { DOCUMENT, ElementRef, Injectable, NgZone, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';
import { KonvaEventService } from '../../canvas/konva-event.service';
import { TransformerService } from '../../canvas/transformer.service';
import { Dialogs } from '../../core/dialogs/dialogs';
import type { EditorContent } from '../../model/editor/editor-content';
import { ContentManagementService } from '../contents/content-management.service';
import { EditorSession } from '../editor-session';
import { EditorService } from '../editor.service';

/** Where keys are for writing or choosing. */
const FIELDS = 'input, textarea, select, [contenteditable], [role="slider"], [role="spinbutton"], [role="combobox"], [role="listbox"]';

/** Keys that work on the canvas, wherever the focus is on the editor's screen. */
@Injectable()
export class EditorKeys {
  private readonly document = inject(DOCUMENT);
  private readonly screen = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly session = inject(EditorSession);
  private readonly editorService = inject(EditorService);
  private readonly dialogs = inject(Dialogs);
  private readonly konvaEventService = inject(KonvaEventService);
  private readonly transformerService = inject(TransformerService);
  private readonly contentManagementService = inject(ContentManagementService);

  constructor() {
    const zone = inject(NgZone);
    // Outside the zone, since typing anywhere would otherwise set off change detection with each
    // key. The callback runs at once, still within the constructor, which takeUntilDestroyed needs
    // for its injection context.
    zone.runOutsideAngular(() =>
      fromEvent<KeyboardEvent>(this.document, 'keydown')
        .pipe(takeUntilDestroyed())
        .subscribe((event) => {
          const canvas = this.session.konvaData();
          if (!canvas || event.defaultPrevented || !this.isForCanvas(event)) return;
          this.konvaEventService.moveSelectedBoxesByKeyboard(event, canvas);
          // Back in the zone, so that the screen shows what the removal changes.
          if (event.key === 'Delete') zone.run(() => this.removeSelection());
        }),
    );
  }

  private isForCanvas({ target }: KeyboardEvent): boolean {
    if (this.dialogs.isOpen() || this.editorService.textBoxFocused$.value || !(target instanceof Element)) return false;
    // Dialogs and menus lie outside the screen.
    const isOnScreen = target === this.document.body || this.screen.contains(target);
    // The closest call looks at ancestors too, so a target nested in an editable element counts as
    // a field.
    return isOnScreen && !target.closest(FIELDS);
  }

  private removeSelection(): void {
    const { session } = this;
    const [page, canvas] = [session.currentContentPage(), session.konvaData()];
    if (!page || !canvas) return;
    // Read before the selection is reset, as selected() depends on it.
    const removed = this.selected();
    if (!removed.length) return;
    session.resetSelectedContents();
    for (const content of removed) this.contentManagementService.removeContent(page, content, canvas);
    canvas.stage.container().style.cursor = 'default';
    if (canvas.transformer) this.transformerService.deselectAll(canvas.transformer);
    session.contentUpdate$.next();
  }

  /** One that can't be selected together with others only has the handles around it. */
  private selected(): readonly EditorContent[] {
    const { session } = this;
    if (session.selectedContents().length > 1) return session.selectedContents();
    // With one content selected or none, the nodes of the transformer decide, matched by id with
    // the contents of the current cell. Without a canvas or transformer the set is empty, and
    // nothing is removed.
    const ids = new Set(
      session
        .konvaData()
        ?.transformer?.nodes()
        .map((node) => node.id()),
    );
    return session.currentContentPageLayoutCell()?.contents.filter(({ id }) => ids.has(id)) ?? [];
  }
}
