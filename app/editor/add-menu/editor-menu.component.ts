/*
 * Shows the buttons that add something to the current page or tile, as many as have room, and puts
 * the rest into an overflow. Which buttons show and which are off is computed from signals: the
 * width of the bar, the session, the screen and the work under way. A button's command comes back
 * to the public methods here, which read the target first, then open a choice, a recording or a
 * dialog, and hand the result to `menuService` or `pdfInsertion`. Shortcuts and dropped files
 * enter through subscriptions made in the constructor and end at the same services.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  Injector,
  afterRenderEffect,
  computed,
  inject,
  runInInjectionContext,
  signal,
  viewChild,
  viewChildren,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import type { MenuItem } from 'primeng/api';
import { Button } from 'primeng/button';
import { SplitButton } from 'primeng/splitbutton';
import { TieredMenu } from 'primeng/tieredmenu';
import { Tooltip } from 'primeng/tooltip';
import { type Observable, firstValueFrom, map, scan, startWith } from 'rxjs';
import { KonvaEventService } from '../../canvas/konva-event.service';
import type { PickedFiles } from '../../core/media/files/media-pool-insert.service';
import { ScreenShape } from '../../core/platform/browser/screen-shape';
import { UserSettingsService } from '../../core/resources/people/user-settings.service';
import { NewMediaService } from '../../editing/media/new-media.service';
import { StandardAudioOptions } from '../../model/options/standard-audio-options';
import { EditorSession } from '../editor-session';
import { FileChoice } from '../files/file-choice';
import { FileService, type FileSelection, type MediaFileKind } from '../../editing/files/file.service';
import { PanelToolsComponent } from '../panel-settings/panel-tools.component';
import type { DrawingTool } from '../pictures/tools/box-tools';
import { ShortcutAction } from '../shortcuts/shortcut-action';
import { ShortcutService } from '../shortcuts/shortcut.service';
import { WorkUnderWay } from '../../editing/under-way/work-under-way';
import { countFitting, gapBetween } from './button-layout';
import { type Rule, canAdd, mainContentOf, reasonAgainst } from './button-rules';
import { type ContentMakerName, type NewContent, contentMakers } from './content-makers';
import { EditorMenuService, type Target } from './editor-menu.service';
import { type AddCommands, type MenuButton, createMenuButtons, tileButtons } from './menu-buttons';
import { PdfInsertion } from './pdf-insertion';
import { needsWholePage } from '../../editing/content-kinds/content-kinds';
import { ConfirmationHelper } from '../../core/boards/confirmation-helper';

/** Picture, text and sound. */
const usualTileButtons = 3;

/** All that can be put onto the page, one button for each kind. */
@Component({
  selector: 'frontend-editor-menu',
  imports: [Button, SplitButton, TieredMenu, Tooltip, PanelToolsComponent],
  templateUrl: './editor-menu.component.html',
  styleUrl: './editor-menu.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.tile]': '!session.pageMode()' },
})
export class EditorMenuComponent implements AddCommands {
  private readonly confirmationHelper = inject(ConfirmationHelper);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly menuService = inject(EditorMenuService);
  private readonly work = inject(WorkUnderWay);
  private readonly fileChoice = inject(FileChoice);
  private readonly newMediaService = inject(NewMediaService);
  private readonly pdfInsertion = inject(PdfInsertion);
  private readonly konvaEventService = inject(KonvaEventService);
  private readonly screenShape = inject(ScreenShape);
  protected readonly session = inject(EditorSession);

  /**
   * Up to this width entries unfold below each other. With a finger they always do: the kit would open those at the side as
   * soon as something points at them, and close them by the touch itself.
   */
  protected readonly foldingWidth = matchMedia('(any-pointer: coarse)').matches ? '9999px' : '960px';
  private readonly splitButtons = viewChildren(SplitButton);
  private readonly overflowMenu = viewChild.required(TieredMenu);

  /**
   * Zero until the observer first reports; on a page, `countFitting` then gives 0 and all buttons
   * count as overflow.
   */
  private readonly width = signal(0);
  /** Which way to a sound somebody prefers; an unknown one changes nothing. */
  private readonly soundSource = toSignal(watchSoundSource(), { requireSync: true });

  /**
   * The order matters: `visibleButtons` and `overlayButtons` cut this list at the same index, so
   * each button lands in exactly one of them.
   */
  private readonly buttons = computed(() => {
    const buttons = createMenuButtons(this, this.soundSource());
    return this.session.pageMode() ? buttons : buttons.filter(({ label }) => tileButtons.includes(label));
  });
  protected readonly isTouched = computed(() => this.screenShape.isTablet() || this.screenShape.isPortrait());
  /**
   * The width is read only so that this is computed again when the bar changes its size: the
   * window that `gapBetween` measures is no signal.
   */
  protected readonly gap = computed(() => (this.width(), gapBetween(this.isTouched(), window)));
  /** Of a tile: also what is seldom needed there. */
  protected readonly showAdditionalContents = signal(false);
  /**
   * A tile shows three buttons, or all of them once unfolded without touch. A page goes by the
   * room: with three buttons of 100 pixels, a gap of 8 and a bar of 400, 380 are left inside the
   * edges. 300 + 145 is more, so 235 remain beside the overflow button. Three and two buttons
   * leave less than the 50 pixels of rest, one leaves 127, so one is shown.
   */
  private readonly shownCount = computed(() => {
    const buttons = this.buttons();
    if (!this.session.pageMode()) return this.showAdditionalContents() && !this.isTouched() ? buttons.length : usualTileButtons;
    return countFitting(
      buttons.map(({ width }) => width),
      this.width(),
      this.gap(),
    );
  });
  protected readonly visibleButtons = computed(() => this.buttons().slice(0, this.shownCount()));
  /** Of a tile. */
  private readonly panelTools = viewChild(PanelToolsComponent);
  protected readonly linkEntry = computed(() => this.panelTools()?.linkEntry());
  /**
   * The link entry may be absent, one item or several; wrapping and flattening covers all three
   * and adds nothing when it is absent.
   */
  protected readonly overlayButtons = computed(() => [
    ...this.buttons()
      .slice(this.shownCount())
      .map((button) => this.toMenuItem(button)),
    ...[this.linkEntry() ?? []].flat(),
  ]);
  /**
   * A tile has it even when all its buttons are shown, because the same toggle folds the
   * additional ones away again.
   */
  protected readonly hasOverflow = computed(() => !this.session.pageMode() || this.overlayButtons().length > 0);
  /** The tile shows its pages in place of what is edited here. */
  protected readonly isInherited = computed(() => !this.session.pageMode() && !!this.session.settings()?.inheritPageContent);
  /**
   * What the rules look at. As a signal it switches buttons off while something is on its way to
   * the area and on again when that ends; only the rule for text ignores the waiting.
   */
  private readonly place = computed(() => ({
    page: this.session.currentContentPage(),
    cellIndex: this.session.cellIndex(),
    isInherited: this.isInherited(),
    isAwaiting: this.work.isAddingTo(this.session.currentContentPage(), this.session.cellIndex()),
  }));

  /**
   * The calls in here need the injection context of the constructor: `afterRenderEffect`, `inject`
   * and `takeUntilDestroyed` without an argument fail outside of one.
   */
  constructor() {
    // Their submenus open by a click only: on the way to an entry, the mouse crosses others that have one.
    afterRenderEffect(() => this.splitButtons().forEach(({ menu }) => menu && (menu.autoDisplay = false)));
    // Reports once when observing begins, which gives `width` its first real value, and then with
    // each change of size.
    const sizes = new ResizeObserver(([{ contentRect }]) => this.width.set(contentRect.width));
    sizes.observe(this.element);
    inject(DestroyRef).onDestroy(() => sizes.disconnect());
    inject(FileService)
      .setMainContent$.pipe(takeUntilDestroyed())
      .subscribe((selection) => void this.replaceMainContent(selection));
    inject(ShortcutService)
      .shortcuts$.pipe(takeUntilDestroyed())
      .subscribe((action) => this.handleShortcut(action));
  }

  chooseFile(kind: MediaFileKind, asBox = false): void {
    // Other files than pictures are large: several come from the media pool only, where they are stored already.
    const isSeveral = kind === 'picture' || (kind !== 'pdf' && this.fileChoice.useMediapool());
    // Tiles and boxes take a single file, whatever its kind.
    const isMultiple = this.session.pageMode() && !asBox && isSeveral;
    // Read before the dialog opens, so that the files go where they were asked for, even if
    // another area is current by the time somebody has chosen.
    const target = this.menuService.current;
    const accept = asBox && kind === 'video' ? 'BoxedVideo' : undefined;
    void this.fileChoice.choose(kind, isMultiple, accept).then((files) => this.addFiles(files, asBox, target));
  }

  choosePdfAsPictures(): void {
    const target = this.menuService.current;
    void this.fileChoice.choose('pdf').then(({ localFiles, mediaPoolFiles }) => {
      // A file from the computer goes before one from the media pool; without either, nothing
      // happens.
      const pdf = localFiles?.[0]?.file ?? mediaPoolFiles?.[0];
      if (pdf) void this.pdfInsertion.insertPdfAsImages(pdf, target);
    });
  }

  takePhoto(asBox = false): void {
    // Spreading an absent target is allowed and leaves only `asBox`.
    const place = { ...this.menuService.current, asBox };
    this.newMediaService.takePhoto().subscribe((file) => void this.menuService.addFile({ file, type: 'picture' }, place));
  }

  /** Begins with what the page says. */
  speak(asBox = false): void {
    const { session } = this;
    const isPage = session.pageMode();
    // Goes through the areas in their order and skips those without a text: "Hallo" and "Welt" in
    // two areas become two lines. A box begins empty, as it doesn't speak for the page.
    const texts = asBox ? [] : (session.currentContentPage()?.layout.cells.flatMap(({ mainText }) => mainText?.content.text ?? []) ?? []);
    // Only a tile passes `panelName`, and it is chosen beforehand when there is a text to begin
    // with.
    const data = { text: texts.join('\n'), panelName: isPage ? undefined : { isChosen: texts.length > 0 } };
    const place = { ...this.menuService.current, asBox };
    this.newMediaService.speak(data).subscribe(({ audio, transcription, isAutomaticTransitionAudio }) => {
      // Settings that are not there yet stay as they are instead of becoming an object with this
      // one property.
      if (!isPage) session.settings.update((settings) => settings && { ...settings, isAutomaticTransitionAudio });
      void this.menuService.addFile({ file: audio, type: 'audio' }, { ...place, transcriptionData: transcription });
    });
  }

  record(asBox = false): void {
    const place = { ...this.menuService.current, asBox };
    this.newMediaService.recordVoice().subscribe((file) => void this.menuService.addFile({ file, type: 'audio' }, place));
  }

  addText(): void {
    this.menuService.addText(this.session.pageMode() ? 'page' : 'panel');
  }

  addCheckbox(): void {
    this.menuService.addCheckbox();
  }

  addInputbox(): void {
    this.menuService.addInputbox();
  }

  addBoxedLink(): void {
    this.menuService.addBoxedLink();
  }

  make(name: ContentMakerName): void {
    const [maker, target] = [contentMakers[name], this.menuService.current];
    // The makers call `inject`, which a click gives no context for, so they run in that of this
    // component. Without a target no dialog opens, as its result would have no place.
    if (maker && target) runInInjectionContext(this.injector, maker).subscribe((made) => this.add(made, target));
  }

  draw(tool: DrawingTool): void {
    // Both states are set with every tool, so choosing one ends the other: "cutout" sends false
    // here and sets true below, and a tool that is neither switches both off.
    this.konvaEventService.isDrawing$.next(tool === 'text');
    this.konvaEventService.isDrawingPictureBoxCutout.set(tool === 'cutout');
  }

  protected canAdd({ rule }: MenuButton): boolean {
    return canAdd(rule, this.place());
  }

  protected reasonAgainst({ rule }: MenuButton): string | undefined {
    return reasonAgainst(rule, this.place());
  }

  /**
   * False for a button without entries, too. An entry that says nothing about `disabled` counts as
   * usable.
   */
  protected hasEntries({ entries }: MenuButton): boolean {
    return !!entries?.some(({ disabled }) => !disabled);
  }

  protected toggleOverflow(event: Event): void {
    // The condition mirrors `shownCount`: a touched tile stays at three buttons, so unfolding
    // would show nothing there and the menu has to open.
    if (this.session.pageMode() || this.isTouched()) this.overflowMenu().toggle(event);
    else this.showAdditionalContents.update((isShown) => !isShown);
  }

  /**
   * The order of the cases decides: several files come before a single one, since `local` and
   * `stored` are set then as well and would take just the first. PDFs branch off before the
   * general case because they are inserted by a service of their own, without `asBox`. A local
   * file of the type "document" is passed over, and an empty choice ends without a change.
   */
  private async addFiles({ localFiles = [], mediaPoolFiles = [] }: PickedFiles, asBox: boolean, target?: Target): Promise<void> {
    const [local, stored, place] = [localFiles[0], mediaPoolFiles[0], { ...target, asBox }];
    if (localFiles.length > 1) {
      const files = localFiles.map(({ file }) => file);
      await this.menuService.onMultipleFilesSelect(files, target?.page);
    } else if (mediaPoolFiles.length > 1) await this.menuService.onMultipleCloneFilesSelect(mediaPoolFiles, target?.page);
    else if (stored?.type === 'pdf') await this.pdfInsertion.addPdf(stored, target);
    else if (stored) await this.menuService.addFileClone(stored, place);
    else if (local?.type === 'pdf') await this.pdfInsertion.addPdf(local.file, target);
    else if (local && local.type !== 'document') await this.menuService.addFile({ file: local.file, type: local.type }, place);
  }

  /** Somebody has dropped a file onto an area: what was there goes as soon as the file can be shown. */
  private async replaceMainContent({ file, type }: FileSelection): Promise<void> {
    // Taken once, before anything waits: the file belongs to the area that was current when it was
    // dropped.
    const { page, cellIndex } = this.place();
    if (!page) return;
    if (this.work.isAddingTo(page, cellIndex)) await this.work.finish(); // what was dropped last stays
    // Looked up only after the wait, because the work that has just ended may have put something
    // here.
    const present = mainContentOf(page.layout.cells[cellIndex]);
    // Asks only when more than the content itself is at stake, that is, with children or a content
    // that needs the whole page.
    if (present && (present.childrenContents.length || needsWholePage(present))) {
      const question = 'Die Datei ersetzt, was hier steht, mit allem, was dazugehört. Fortfahren?';
      const answer$ = this.confirmationHelper.getConfirmation(question, 'Inhalt ersetzen');
      // A dialog that closes without an answer counts as a no; without the default,
      // `firstValueFrom` would reject.
      if (!(await firstValueFrom(answer$, { defaultValue: false }))) return;
    }
    if (type === 'pdf') await this.pdfInsertion.addPdf(file, { page, cellIndex });
    else await this.menuService.addFile({ file, type }, { page, cellIndex });
  }

  /**
   * The kinds are told apart by the property they carry; what has none of the three is a record,
   * whose `files` is not to be confused with `file`.
   */
  private add(made: NewContent, target: Target): void {
    if ('clip' in made) this.menuService.addBoxedWebVideoContent(made.clip, target);
    else if ('htmlPage' in made) this.menuService.addHtmlPage(made.htmlPage, target);
    else if ('file' in made) void this.menuService.addFile(made, { ...target, asBox: made.asBox });
    else {
      // Tests for the key and not for its value, so that false is taken over too, while a record
      // without the key leaves the page's choice alone.
      if ('enablePictureZoom' in made) target.page.enableTaskPictureZoom = made.enablePictureZoom;
      // The cast is needed because the compiler doesn't follow that `type` and `content` belong
      // together; `NewRecord` pairs them.
      this.menuService.addContent(made.type, made.content as never, target, made.files);
    }
  }

  private toMenuItem(button: MenuButton): MenuItem {
    const { label, icon, command, entries, isMissing } = button;
    // Read within `overlayButtons`, so the items are built anew when the place changes.
    const canAdd = this.canAdd(button);
    // An item with a submenu is off as well when none of its entries can be used.
    return entries
      ? { label, icon, items: entries, disabled: !canAdd || !this.hasEntries(button) }
      : { label, icon, command, disabled: !canAdd || isMissing };
  }

  private handleShortcut(action: ShortcutAction): void {
    // Kept for the files that arrive later; `make` reads the target itself.
    const target = this.menuService.current;
    const chooseFile = (kind: MediaFileKind) =>
      void this.fileChoice.chooseOnComputer(kind).then((files) => this.addFiles(files, false, target));
    const commands: { [Action in ShortcutAction]?: { rule: Rule; run: () => void } } = {
      [ShortcutAction.PANEL_EDIT_ADD_IMAGE]: { rule: 'main', run: () => chooseFile('picture') },
      [ShortcutAction.PANEL_EDIT_ADD_TEXT]: { rule: 'text', run: () => this.addText() },
      [ShortcutAction.PANEL_EDIT_ADD_VIDEO]: { rule: 'main', run: () => chooseFile('video') },
      [ShortcutAction.PANEL_EDIT_ADD_PDF]: { rule: 'main', run: () => chooseFile('pdf') },
      [ShortcutAction.PANEL_EDIT_ADD_AUDIO]: { rule: 'audio', run: () => chooseFile('audio') },
      [ShortcutAction.PANEL_EDIT_ADD_WEB]: { rule: 'main', run: () => this.make('webPage') },
    };
    // Has no rule in the table; it does nothing while the tools of the tile are not rendered.
    if (action === ShortcutAction.PANEL_EDIT_ADD_LINK) this.panelTools()?.openLinkDialog();
    const command = commands[action];
    // A key press meets no disabled button, so the rule is asked here; where it says no, the
    // shortcut has no effect.
    if (command && canAdd(command.rule, this.place())) command.run();
  }
}

/** The place of somebody's usual way to a sound among all ways. One that doesn't exist changes nothing. */
function watchSoundSource(): Observable<number> {
  const userSettingsService = inject(UserSettingsService);
  userSettingsService.loadSettings().catch(() => undefined); // logged with the request; the usual way holds
  // `startWith` delivers a value at once, which `requireSync` demands; without it, `toSignal`
  // would throw. `scan` begins with 0 and holds the last known place: 2, -1, 1 become 2, 2, 1.
  return userSettingsService.settingsUpdated$.pipe(
    startWith(undefined),
    map(() => StandardAudioOptions.findIndex(({ value }) => value === userSettingsService.get('StandardAudioOption'))),
    scan((known, index) => (index < 0 ? known : index), 0),
  );
}
