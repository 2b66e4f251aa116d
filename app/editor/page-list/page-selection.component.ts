/*
 * Lists the pages of the panel and turns clicks, drags, menus and dropped files into calls to the
 * session and to PageActions. The session holds the pages and the current one, while this
 * component adds only the choice of several pages for deleting them together. An effect follows
 * the current page, scrolls to it once it is in the list, and starts the search for outdated pages
 * the first time. PageActions is provided here, so the list and OutdatedPages work with the same
 * instance.
 */
import { CdkDrag, type CdkDragDrop, CdkDropList } from '@angular/cdk/drag-drop';
import {
  ChangeDetectionStrategy,
  Component,
  DOCUMENT,
  ElementRef,
  Injector,
  afterNextRender,
  computed,
  effect,
  inject,
  signal,
  untracked,
} from '@angular/core';
import { ConfirmationService, type MenuItem } from 'primeng/api';
import { Button } from 'primeng/button';
import { ConfirmPopup } from 'primeng/confirmpopup';
import { SplitButton } from 'primeng/splitbutton';
import { Tooltip } from 'primeng/tooltip';
import { firstValueFrom, fromEvent, race, switchMap, timer } from 'rxjs';
import { ConfirmationHelper } from '../../core/boards/confirmation-helper';
import { AcceptAttributeFactory } from '../../core/media/files/accept-attribute-factory';
import { FileSelectionService } from '../../core/media/files/file-selection.service';
import { ScreenShape } from '../../core/platform/browser/screen-shape';
import type { ContentPage } from '../../model/editor/content-page';
import { ContextMenus } from '../../staff-kit/context-menu/context-menus';
import { inSlices } from '../../shell/loading/in-slices';
import { MenuRequestDirective } from '../../staff-kit/context-menu/menu-request.directive';
import { DragAndDropDirective } from '../../shell/file-drop/drag-and-drop.directive';
import { EditorMenuService } from '../add-menu/editor-menu.service';
import { EditorSession } from '../editor-session';
import { WorkUnderWay } from '../../editing/under-way/work-under-way';
import { EditorRights } from '../screen/editor-rights';
import { ContentPreviewComponent } from './content-preview.component';
import { OutdatedPages } from './outdated-pages';
import { PageActions } from './page-actions';
import { type ClickMode, type PageChoice, choosePage, noChoice } from './page-choice';
import { PageIntervalComponent } from './page-interval.component';
import { createDisplayTimeDescription } from './page-period';
import { SurveyThumbnails } from './survey-thumbnails';
import { EditorCanvas } from '../screen/editor-canvas';

/** Milliseconds. */
const LONGEST_PRESS = 1000;

/** All pages of the panel: to turn to one, and to make, move, copy and delete them. */
@Component({
  selector: 'frontend-editor-page-selection',
  imports: [
    Button,
    CdkDrag,
    CdkDropList,
    ConfirmPopup,
    ContentPreviewComponent,
    DragAndDropDirective,
    MenuRequestDirective,
    PageIntervalComponent,
    SplitButton,
    Tooltip,
  ],
  templateUrl: './page-selection.component.html',
  styleUrl: './page-selection.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.portrait]': 'isPortrait()' },
  providers: [ConfirmationService, OutdatedPages, PageActions, SurveyThumbnails],
})
export class PageSelectionComponent {
  private readonly injector = inject(Injector);
  private readonly document = inject(DOCUMENT);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly rights = inject(EditorRights);
  private readonly work = inject(WorkUnderWay);
  private readonly editorCanvas = inject(EditorCanvas);
  protected readonly contextMenus = inject(ContextMenus);
  private readonly confirmationHelper = inject(ConfirmationHelper);
  private readonly fileSelectionService = inject(FileSelectionService);
  private readonly acceptAttributeFactory = inject(AcceptAttributeFactory);
  private readonly editorMenuService = inject(EditorMenuService);
  private readonly outdatedPages = inject(OutdatedPages);
  protected readonly session = inject(EditorSession);
  protected readonly actions = inject(PageActions);

  protected readonly createDisplayTimeDescription = createDisplayTimeDescription;
  protected readonly newPageMenu: MenuItem[] = [
    { label: 'Neue leere Seite', icon: 'custom-icon-add', command: () => this.actions.onNewPage() },
    { label: 'Neu aus Vorlage', icon: 'custom-icon-create-from-template', command: () => void this.actions.onOpenTemplates() },
    { label: 'Mehrfachauswahl', icon: 'custom-icon-folder-open', command: () => void this.chooseFiles() },
  ];

  protected readonly isPortrait = inject(ScreenShape).isPortrait;
  /** A finger that only slides over the list scrolls it. */
  protected readonly dragDelay = { touch: 200, mouse: 0 };
  /**
   * May still name deleted pages, so everything that acts on the choice reads selectedPages
   * instead.
   */
  private readonly choice = signal<PageChoice<ContentPage>>(noChoice);
  /** Pages that have gone meanwhile no longer count. */
  protected readonly selectedPages = computed(() => {
    const pages = this.session.contentPages();
    return this.choice().pages.filter((page) => pages.includes(page));
  });
  /**
   * Comparing the numbers is enough, because selectedPages holds nothing that is not in the list.
   */
  private readonly areAllSelected = computed(() => this.selectedPages().length === this.session.contentPages().length);
  /**
   * With all or none chosen the icon shows what a click leads to. With some chosen it has a third
   * form, and a click then chooses all.
   */
  protected readonly checkboxButtonIcon = computed(() => {
    if (this.areAllSelected()) return 'custom-icon-check-box-outline-blank';
    return this.selectedPages().length ? 'custom-icon-indeterminate-check-box' : 'custom-icon-check-box';
  });
  protected readonly checkboxTooltipText = computed(() => (this.areAllSelected() ? 'Alles abwählen' : 'Alles auswählen'));
  protected readonly shownPages = inSlices(this.session.contentPages, undefined, { first: 4, more: 4 });
  private readonly currentIndex = this.session.currentContentPageIndex;
  /**
   * The list may hold fewer pages than the session: a current page at index 5 counts as shown once
   * six are there.
   */
  private readonly isCurrentShown = computed(() => this.currentIndex() < this.shownPages().length);
  private hasLookedForOutdated = false;

  constructor() {
    // Wherever the current page comes from, it is to be seen.
    effect(() => {
      const index = this.currentIndex();
      // Without a current page the index is -1, which would pass as shown. If the page is not in
      // the list yet, the effect runs again when isCurrentShown turns true.
      if (index < 0 || !this.isCurrentShown()) return;
      // The list item may not exist before the next rendering. The injector is handed over because
      // afterNextRender needs an injection context.
      untracked(() => afterNextRender(() => this.scrollToIndex(index), { injector: this.injector }));
      if (this.hasLookedForOutdated) return;
      // Set before the call, which goes on for as long as its questions are open; a change of page
      // meanwhile must not start a second round.
      this.hasLookedForOutdated = true;
      // The search reads the session's pages before its first await. Untracked, that does not make
      // this effect depend on them.
      untracked(() => void this.outdatedPages.offerToRemove());
    });
  }

  protected isSelected(page: ContentPage, index: number): boolean {
    const selected = this.selectedPages();
    // Without a choice the current page is the one marked; as soon as there is a choice, only its
    // members are, and the current page may not be among them.
    return selected.length ? selected.includes(page) : index === this.currentIndex();
  }

  protected onSelPage(page: ContentPage, mode: ClickMode): void {
    const { session } = this;
    this.editorCanvas.deselect(); // else "Entf" would still reach what has its handles on the canvas
    // Built on the pages that still exist, so deleted ones do not come back into the choice. The
    // anchor is kept as it is: if its page is gone, a click with Shift finds no start and leaves
    // the choice alone.
    this.choice.set(
      choosePage(mode, page, { ...this.choice(), pages: this.selectedPages() }, session.contentPages(), session.currentContentPage()),
    );
    // With Ctrl or Shift the page on the canvas stays, and only the choice changes.
    if (mode === 'none') session.switchPage(page);
  }

  protected onCheckboxClick(): void {
    // Choosing all sets no anchor, so a following click with Shift counts from the current page.
    this.choice.set(this.areAllSelected() ? noChoice : { pages: this.session.contentPages() });
  }

  protected async removeSelectedPages(): Promise<void> {
    // Held from before the question, so that exactly the number of pages it names is deleted, even
    // if the choice changes while it is open.
    const pages = this.selectedPages();
    const question = `Möchten Sie die ausgewählten Seiten (${pages.length}) wirklich löschen?`;
    const answer$ = this.confirmationHelper.getConfirmation(question, 'Seiten löschen');
    if (!(await firstValueFrom(answer$, { defaultValue: false }))) return;
    for (const page of pages) this.actions.removePageContent(page);
    this.session.resetSelectedContents();
    this.choice.set(noChoice);
  }

  /**
   * The entries act on the page that was clicked and take no notice of the choice. Pasting puts
   * the copy behind that page, or in its place if it is empty.
   */
  protected onContextMenu(event: MouseEvent, page: ContentPage): void {
    const { actions } = this;
    this.contextMenus.open(event, [
      { label: 'an Anfang', icon: 'custom-icon-arrow-up', command: () => actions.movePageToStart(page) },
      { label: 'Seite duplizieren', icon: 'custom-icon-copy', command: () => void actions.duplicatePage(page) },
      { label: 'ans Ende', icon: 'custom-icon-arrow-down', command: () => actions.movePageToEnd(page) },
      { separator: true },
      { label: 'Seite kopieren', icon: 'custom-icon-content-copy', command: () => void actions.copyPage(page) },
      { label: 'Seite einfügen', icon: 'custom-icon-content-paste', command: () => void actions.pastePage(page) },
    ]);
  }

  protected onPageSort({ previousIndex, currentIndex }: CdkDragDrop<unknown>): void {
    // The index from the drag is looked up among the session's pages, so the list must show them
    // in the same order and without gaps.
    const page = this.session.contentPages()[previousIndex];
    // Dropped where it was, a page is left alone; movePage would also turn to it.
    if (page && previousIndex !== currentIndex) this.actions.movePage(page, currentIndex);
  }

  /** Whoever saves at once answers first: the settings would be sent without his answer, and the pages with it. */
  protected offerIntervalForAll(interval: number): Promise<void> {
    return this.work.run({}, async () => {
      await this.pressIsOver();
      // Without the right to change settings the question is not asked, and the typed interval
      // stays with its one page.
      if (!(await this.rights.mayChangeSettings())) return;
      const answer$ = this.confirmationHelper.getConfirmation('Soll dieser Interval für alle Seiten gesetzt werden?', 'Bestätigung');
      if (!(await firstValueFrom(answer$, { defaultValue: false }))) return;
      // Pages without an interval of their own follow the panel. With 8 entered for all, each page
      // loses its own value and shows the 8 set next, also the one on which it was typed.
      for (const page of this.session.contentPages()) page.interval = undefined;
      // A new object, because a signal takes the same object for no change. Settings that are
      // absent stay absent.
      this.session.settings.update((settings) => settings && { ...settings, pageInterval: interval });
      // The intervals were changed inside the page objects, which no signal notices, so the change
      // is announced here.
      this.session.contentUpdate$.next();
    });
  }

  /** A press on "Speichern" takes the field its focus: the question would come in between the finger and the button. */
  private async pressIsOver(): Promise<void> {
    // Firefox takes the focus first, and calls the button active a moment later.
    const longest$ = timer(0).pipe(switchMap(() => timer(this.document.querySelector(':active') ? LONGEST_PRESS : 0)));
    // Whichever comes first ends the wait: the click that completes the press, or the timer, which
    // is up almost at once if nothing is pressed and after a second at the latest if something is.
    // Listening in the capture phase hears the click even if a handler further down stops it.
    await firstValueFrom(race(fromEvent(this.document, 'click', { capture: true }), longest$));
  }

  protected filesDropped(files: readonly File[]): void {
    void this.editorMenuService.onMultipleFilesSelect(files);
  }

  private async chooseFiles(): Promise<void> {
    const page = this.session.currentContentPage(); // another may be shown when the files are chosen
    const files = await this.fileSelectionService.selectFiles(this.acceptAttributeFactory.generateAcceptAttributeForAllMedia(), true);
    // The page remembered above goes along, whereas dropped files are handed over without one.
    void this.editorMenuService.onMultipleFilesSelect(files, page);
  }

  private scrollToIndex(index: number): void {
    // Counts the li elements below this component, so the template needs one for each page, in
    // page order, and no others before them. "nearest" leaves the list still if the page is
    // already in view.
    this.element.querySelectorAll('li')[index]?.scrollIntoView({ block: 'nearest' });
  }
}
