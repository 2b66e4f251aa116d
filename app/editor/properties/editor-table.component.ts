import { CdkDrag, type CdkDragDrop, CdkDragHandle, CdkDropList, moveItemInArray } from '@angular/cdk/drag-drop';
import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, ElementRef, afterRenderEffect, computed, inject, linkedSignal, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { debounceTime } from 'rxjs';
import { WebService } from '../../audio/web.service';
import { KonvaEventService } from '../../canvas/konva-event.service';
import { KonvaService } from '../../canvas/konva.service';
import { TransformerService } from '../../canvas/transformer.service';
import { areaColorWithoutWhite } from '../../model/boxed-contents/area-palette';
import type { TranscodingStatus } from '../../model/board/transcoding-status';
import type { ContentPage } from '../../model/editor/content-page';
import type { EditorContent } from '../../model/editor/editor-content';
import { IconComponent } from '../../shell/icon/icon.component';
import { kindOf } from '../../editing/content-kinds/content-kinds';
import { shapeOf } from '../contents/content-shape';
import { EditorSelectionService } from '../contents/editor-selection.service';
import { UploadState } from '../../model/options/upload-state';
import { EditorSession } from '../editor-session';
import { PictureChanges } from '../pictures/picture-changes';
import { EditorCanvas } from '../screen/editor-canvas';
import { ShortcutAction } from '../shortcuts/shortcut-action';
import { ShortcutService } from '../shortcuts/shortcut.service';
import { ContentActions } from './content-actions';
import { ContentFiles } from './content-files';
import { boxesInOrder, isOrderedBox, numberBoxes } from './play-order';
import { rowOf } from './property-rows';
import { ContextMenus } from '../../staff-kit/context-menu/context-menus';
import { inSlices } from '../../shell/loading/in-slices';
import { MenuRequestDirective } from '../../staff-kit/context-menu/menu-request.directive';
import { TagShapeComponent } from './shared/tag-shape.component';

/** Milliseconds in which changes that follow each other count as one. */
const QUIET_TIME = 100;

/** All that stands on the page. An open row has the properties of its content, which is selected on the canvas meanwhile. */
@Component({
  selector: 'frontend-editor-table',
  imports: [CdkDrag, CdkDragHandle, CdkDropList, IconComponent, MenuRequestDirective, NgComponentOutlet, TagShapeComponent],
  templateUrl: './editor-table.component.html',
  styleUrl: './editor-table.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [ContentActions, ContentFiles, PictureChanges],
})
export class EditorTableComponent {
  private readonly session = inject(EditorSession);
  private readonly editorCanvas = inject(EditorCanvas);
  private readonly konvaService = inject(KonvaService);
  private readonly konvaEventService = inject(KonvaEventService);
  private readonly transformerService = inject(TransformerService);
  private readonly editorSelectionService = inject(EditorSelectionService);
  private readonly webService = inject(WebService);
  protected readonly contextMenus = inject(ContextMenus);
  private readonly list = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly actions = inject(ContentActions);

  /** The tile shows its pages in place of what is edited here. */
  protected readonly isReplaced = computed(() => !this.session.pageMode() && !!this.session.settings()?.inheritPageContent);
  protected readonly isPage = this.session.pageMode;
  /** Boxes come last, in the order in which they are played. */
  protected readonly rows = computed(() => {
    const page = this.session.currentContentPage();
    if (!page) return [];
    const others = page.layout.cells.flatMap(({ contents }) => contents.filter((content) => !isOrderedBox(content)));
    return [...others, ...boxesInOrder(page)].map((content) => this.describe(content));
  });
  /** Nothing while it loads, nor once all pages are deleted. */
  protected readonly page = computed(() => this.session.currentContentPage());
  protected readonly shownRows = inSlices(this.rows, this.page);
  /** By the ids of their contents, which the next page has, too. */
  protected readonly expandedRowKeys = linkedSignal<ContentPage | undefined, ReadonlySet<string>>({
    source: this.page,
    computation: () => new Set(),
  });
  protected readonly uploadState = UploadState;
  /** Somebody has touched a text, a picture or a task on the canvas, and wants to see what can be done with it. */
  readonly touched = output<void>();
  /** A finger that only slides over the list scrolls it. */
  protected readonly dragDelay = { touch: 200, mouse: 0 };

  constructor() {
    const { session } = this;
    session.contentUpdate$.pipe(takeUntilDestroyed()).subscribe(() => this.updateTableContents());
    this.editorCanvas.selectionChange$.pipe(takeUntilDestroyed()).subscribe(() => {
      const selected = this.selectedContents();
      if (this.keepWriting(selected)) return;
      const isOpen = selected.some(({ id, type }) => type === 'TextContent' && this.expandedRowKeys().has(id));
      this.followCanvas(selected);
      // Its field gets the cursor when it opens, and has lost it to the canvas with the next click.
      if (isOpen) this.list.querySelector<HTMLElement>('li.open textarea')?.focus();
      // Boxes are moved by hand: the canvas must keep its size meanwhile.
      if (selected.some(({ parentContent }) => !parentContent)) this.touched.emit();
    });
    session.contentUpdate$.pipe(debounceTime(QUIET_TIME), takeUntilDestroyed()).subscribe(() => {
      const selected = this.selectedContents();
      if (this.keepWriting(selected)) return;
      const isAtWork = this.contents().some(({ id }) => this.expandedRowKeys().has(id));
      // A canvas that was drawn anew has nothing selected.
      if (selected.length || !isAtWork) this.followCanvas(selected);
    });
    session.expandContentEvent.pipe(takeUntilDestroyed()).subscribe((content) => {
      if (content.type !== 'AudioContent' || !this.contentInWriting()) this.onContentExpand(content);
    });
    inject(ShortcutService)
      .shortcuts$.pipe(takeUntilDestroyed())
      .subscribe((action) => this.handleShortcut(action));
    const openRows = computed(() => [...this.expandedRowKeys()].join());
    const { list } = this;
    afterRenderEffect(() => {
      this.shownRows();
      const row = openRows() && list.querySelector('li.open');
      if (!row) return;
      row.scrollIntoView({ block: 'nearest' });
      row.firstElementChild?.scrollIntoView({ block: 'nearest' }); // when not all of it fits, its start counts
    });
  }

  protected toggleRow(content: EditorContent): void {
    if (this.expandedRowKeys().has(content.id)) this.onContentCollapse();
    else this.onContentExpand(content);
  }

  protected toggleContentVisibility(content: EditorContent): void {
    this.konvaService.toggleContentVisibility(content);
    this.session.contentUpdate$.next();
  }

  /** Boxes can also be moved without dragging, as pages can. */
  protected openMenu(event: MouseEvent, index: number): void {
    const isBox = this.rows().map(({ content }) => isOrderedBox(content));
    const [first, last] = [isBox.indexOf(true), isBox.lastIndexOf(true)];
    if (!isBox[index] || first === last) return;
    const moveTo = (currentIndex: number) => () => this.onRowReorder({ previousIndex: index, currentIndex });
    this.contextMenus.open(event, [
      { label: 'an Anfang', icon: 'custom-icon-arrow-up', disabled: index === first, command: moveTo(first) },
      { label: 'ans Ende', icon: 'custom-icon-arrow-down', disabled: index === last, command: moveTo(last) },
    ]);
  }

  /** Only the order of playing is kept; other rows go back to their places. */
  protected onRowReorder({ previousIndex, currentIndex }: Pick<CdkDragDrop<unknown>, 'previousIndex' | 'currentIndex'>): void {
    const contents = this.rows().map(({ content }) => content);
    moveItemInArray(contents, previousIndex, currentIndex);
    const boxes = contents.filter(isOrderedBox);
    numberBoxes(boxes);
    this.konvaEventService.updateOrder(boxes);
    this.session.contentUpdate$.next();
  }

  private handleShortcut(action: ShortcutAction): void {
    const { currentContent } = this.konvaService;
    if (!currentContent) return;
    if (action === ShortcutAction.PANEL_EDIT_REMOVE_CURRENT_SELECTION) this.actions.removeContent(currentContent);
    if (action === ShortcutAction.PANEL_EDIT_DUPLICATE_CURRENT_SELECTION) this.actions.duplicateContent(currentContent);
  }

  private onContentExpand(content: EditorContent): void {
    const [page, canvas] = [this.session.currentContentPage(), this.session.konvaData()];
    this.expandedRowKeys.set(new Set([content.id]));
    this.konvaService.currentContent = content;
    this.session.switchCell(content.cellIndex);
    if (!page || !canvas?.transformer) return;
    this.transformerService.selectContents(canvas.transformer, [content]);
    this.editorSelectionService.selectElement(canvas, page, true, content.cellIndex);
  }

  private onContentCollapse(): void {
    this.expandedRowKeys.set(new Set());
    this.konvaService.currentContent = undefined;
    this.editorCanvas.deselect();
  }

  /** After boxes have come or gone. */
  private updateTableContents(): void {
    const page = this.session.currentContentPage();
    if (!page) return;
    const boxes = boxesInOrder(page);
    if (boxes.every(({ content }, index) => content.order === index)) return;
    numberBoxes(boxes);
    this.konvaEventService.updateOrder(boxes);
  }

  private selectedContents(): EditorContent[] {
    const selected = this.session.konvaData()?.transformer?.nodes() ?? [];
    return this.contents().filter(
      (content) => content.konvaNode && [shapeOf(content), content.konvaNode].some((shape) => selected.includes(shape!)),
    );
  }

  /** What can't be selected on the canvas, such as a sound or a video, can stay open while nothing is. */
  private followCanvas(selected: readonly EditorContent[]): void {
    const open = this.contents().filter(({ id }) => this.expandedRowKeys().has(id));
    if (!selected.length && open.length && !open.some((content) => this.transformerService.canSelect(content))) return;
    this.expandedRowKeys.set(new Set(selected.map(({ id }) => id)));
    this.konvaService.currentContent = selected[0];
  }

  /** What has taken its time, such as a photo, doesn't take the field away in which somebody writes meanwhile. */
  private keepWriting(selected: readonly EditorContent[]): boolean {
    const written = this.contentInWriting();
    if (!written || !selected.length || selected.includes(written)) return false;
    this.onContentExpand(written);
    return true;
  }

  private contentInWriting(): EditorContent | undefined {
    const isWriting = !!this.list.querySelector('textarea:focus, input:focus');
    return isWriting ? this.contents().find(({ id }) => this.expandedRowKeys().has(id)) : undefined;
  }

  private contents(): EditorContent[] {
    return this.session.currentContentPage()?.layout.cells.flatMap((cell) => cell.contents) ?? [];
  }

  private describe(content: EditorContent) {
    const { id, cellIndex } = content;
    const { name, icon } = kindOf(content);
    const isWeb = content.type === 'WebContent';
    return {
      id,
      content,
      row: rowOf(content),
      name: name ?? (isWeb ? this.webService.getName(content.content) : ''),
      icon: icon ?? (isWeb ? this.webService.getIcon(content.content) : ''),
      area: cellIndex + 1,
      areaColor: areaColorWithoutWhite(cellIndex),
      place: isOrderedBox(content) ? content.content.order + 1 : undefined,
      // The shape of a picture comes with the picture.
      isVisible: !content.konvaNode || this.konvaService.isContentVisible(content),
      hasShape: content.type !== 'AudioContent' && content.type !== 'PdfContent',
      boxColor: this.getColorForContent(content),
      conversion: this.getTranscodingStatus(content),
    };
  }

  private getTranscodingStatus({ id, cellIndex }: EditorContent): TranscodingStatus | undefined {
    return this.session.currentContentPage()?.layout.cells[cellIndex]?.transcodingProgresses[id];
  }

  /** Boxes can be told by the colour that their frames are filled with. */
  private getColorForContent(content: EditorContent): string | undefined {
    const fill = content.parentContent && isFilledBox(content.type) ? shapeOf(content)?.fill() : undefined;
    return typeof fill === 'string' ? fill : undefined;
  }
}

function isFilledBox(type: EditorContent['type']): boolean {
  return type !== 'CheckboxContent' && type !== 'InputboxContent';
}
