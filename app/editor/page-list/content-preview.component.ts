import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { ConfirmationService } from 'primeng/api';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { ScreenShape } from '../../core/platform/browser/screen-shape';
import { WorkUnderWay } from '../../editing/under-way/work-under-way';
import type { ContentPage, EditorCell } from '../../model/editor/content-page';
import type { EditorContent } from '../../model/editor/editor-content';
import { EditorSession } from '../editor-session';
import { ContentMiniatureComponent } from './content-miniature.component';
import { PageActions } from './page-actions';
import type { ClickMode } from './page-choice';

/** The card of a page: small, with all its contents, and with what can be done with it. */
@Component({
  selector: 'frontend-content-preview',
  imports: [Button, ContentMiniatureComponent, Tooltip],
  templateUrl: './content-preview.component.html',
  styleUrl: './content-preview.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.selected]': 'isSelected()', '[class.compact]': 'isCompact()' },
})
export class ContentPreviewComponent {
  private readonly session = inject(EditorSession);
  private readonly work = inject(WorkUnderWay);
  private readonly screenShape = inject(ScreenShape);
  private readonly confirmationService = inject(ConfirmationService);
  private readonly toastService = inject(ToastService);
  protected readonly pageActions = inject(PageActions);

  /** The page's place in the list, counted from 0. */
  readonly index = input.required<number>();
  readonly contentPage = input.required<ContentPage>();
  readonly isSelected = input(false);
  readonly pageSelected = output<ClickMode>();

  /** Fingers can't hover: what the card offers always shows there. */
  protected readonly isCompact = computed(() => this.screenShape.isTablet() || this.screenShape.isPortrait());
  protected readonly isCurrent = computed(() => this.index() === this.session.currentContentPageIndex());
  private readonly isAwaiting = computed(() => this.work.isFor(this.contentPage()));
  /** The page changes in place while it is the current one, and when something arrives that was being made for it. */
  protected readonly areas = computed(() => {
    const page = this.contentPage();
    this.isAwaiting();
    if (this.isCurrent()) this.session.currentContentPage();
    return page.layout.cells.map(describeArea);
  });

  protected selectPage({ ctrlKey, metaKey, shiftKey }: MouseEvent): void {
    this.pageSelected.emit(ctrlKey || metaKey ? 'ctrl' : shiftKey ? 'shift' : 'none');
  }

  protected deletePage({ currentTarget }: Event): void {
    this.confirmationService.confirm({
      target: currentTarget as EventTarget,
      message: `Wollen Sie die ${this.index() + 1}. Seite wirklich löschen?`,
      icon: 'custom-icon-warning',
      acceptLabel: 'Ja',
      rejectLabel: 'Nein',
      accept: () => {
        this.toastService.success("'Seite wurde gelöscht'", 'Sie haben akzeptiert.');
        this.session.resetSelectedContents();
        this.pageActions.removePageContent(this.contentPage());
      },
      reject: () => this.toastService.warn('Seite wird nicht gelöscht', 'Sie haben abgebrochen.'),
    });
  }
}

/** Copies of the contents: whoever shows one sees that something has changed. */
function describeArea(cell: EditorCell) {
  const copies = cell.contents.map((content) => ({ ...content }) as EditorContent);
  const { columnStart, columnEnd, rowStart, rowEnd } = cell;
  return {
    cell,
    place: `${rowStart} / ${columnStart} / ${rowEnd} / ${columnEnd}`,
    contents: copies.filter(({ type, parentContent }) => !parentContent && type !== 'TextContent' && type !== 'AudioContent'),
    texts: copies.flatMap((content) => (content.type === 'TextContent' ? describeText(content) : [])),
  };
}

/** Larger or smaller letters would no longer fit on a card, or be read there. */
function clampScale(scale: number): number {
  return Math.min(Math.max(scale, 0.5), 1.35);
}

function describeText({ id, content: { text, position, style } }: EditorContent<'TextContent'>) {
  return {
    id,
    text,
    place: position.toLowerCase(),
    scale: clampScale(style.scale),
    style: {
      color: style.color,
      'font-family': style.fontFamily,
      'font-weight': style.bold ? 'bold' : '',
      'font-style': style.italic ? 'italic' : '',
      'text-decoration': style.underline ? 'underline' : '',
    },
  };
}
