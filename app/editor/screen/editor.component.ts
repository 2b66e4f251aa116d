/*
 * Opens the panel whose id comes in as an input, and holds the services that edit, save and leave
 * it. Most of these are provided on the component, so they share one session that begins and ends
 * with this screen. A new panel id starts the opening: loading fills the session, and the rights
 * and tile colors follow from the panel found there. The template works on the session, the
 * rights, the progress and the saving through the protected fields. Leaving without saving goes
 * through a flag that silences the question about unsaved changes.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  computed,
  effect,
  inject,
  input,
  numberAttribute,
  signal,
  untracked,
} from '@angular/core';
import { AudioService } from '../../core/media/sound/audio.service';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { GridBackgroundService } from '../../core/boards/grid-background.service';
import { PanelService } from '../../core/boards/panel.service';
import { removeNewPanel } from '../../core/boards/remove-new-panel';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { EditorExitTarget } from '../../core/navigation/editor-exit-target';
import { ScreenShape } from '../../core/platform/browser/screen-shape';
import { MetaInfoDisplay } from '../../model/board/meta-info-display';
import { NavbarComponent } from '../../shell/navbar/navbar.component';
import { ContentRequestFactory } from '../../editing/content-kinds/content-request-factory';
import { EditorMenuComponent } from '../add-menu/editor-menu.component';
import { EditorMenuService } from '../add-menu/editor-menu.service';
import { PdfInsertion } from '../add-menu/pdf-insertion';
import { EditorSession } from '../editor-session';
import { PageSelectionComponent } from '../page-list/page-selection.component';
import { BoxTools } from '../pictures/tools/box-tools';
import { PdfVoiceOver } from '../pdf/pdf-voice-over';
import { EditorTableComponent } from '../properties/editor-table.component';
import { EditorShortcuts } from '../shortcuts/editor-shortcuts';
import { ShortcutService } from '../shortcuts/shortcut.service';
import { TranscodingProgressionService } from '../transcoding-progression.service';
import { EditorCanvas } from './editor-canvas';
import { EditorKeys } from './editor-keys';
import { EditorLoading } from './editor-loading';
import { EditorOrigin } from './editor-origin';
import { EditorProgress } from './editor-progress';
import { EditorProgressComponent } from './editor-progress.component';
import { EditorRights } from './editor-rights';
import { EditorSaving } from './editor-saving';
import { PageWorkspaceComponent } from './page-workspace.component';
import { WebPages } from '../web-pages/web-pages';
import { WorkUnderWay } from '../../editing/under-way/work-under-way';
import { TileColors } from './tile-colors';

/** Staff edit here what a panel shows: its tile on the board, or the pages behind it. */
@Component({
  selector: 'frontend-editor',
  imports: [
    Button,
    EditorMenuComponent,
    EditorProgressComponent,
    EditorTableComponent,
    NavbarComponent,
    PageSelectionComponent,
    PageWorkspaceComponent,
  ],
  templateUrl: './editor.component.html',
  styleUrl: './editor.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { 'data-quick': '', '[class.portrait]': 'isPortrait()', '[class.pages]': 'pageMode()' },
  providers: [
    EditorSession,
    BoxTools,
    PdfInsertion,
    PdfVoiceOver,
    EditorCanvas,
    EditorKeys,
    EditorLoading,
    EditorMenuService,
    EditorOrigin,
    EditorProgress,
    EditorRights,
    EditorSaving,
    EditorShortcuts,
    ShortcutService,
    TileColors,
    TranscodingProgressionService,
    WebPages,
    WorkUnderWay,
  ],
})
export class EditorComponent {
  private readonly panelService = inject(PanelService);
  private readonly audioService = inject(AudioService);
  private readonly toastService = inject(ToastService);
  private readonly gridBackgroundService = inject(GridBackgroundService);
  private readonly loading = inject(EditorLoading);
  private readonly origin = inject(EditorOrigin);
  private readonly tileColors = inject(TileColors);
  protected readonly session = inject(EditorSession);
  protected readonly rights = inject(EditorRights);
  protected readonly saving = inject(EditorSaving);
  protected readonly progress = inject(EditorProgress);

  /**
   * Text such as "42" becomes the number 42; text that is no number becomes NaN.
   */
  readonly panelId = input(0, { transform: numberAttribute });
  readonly pageMode = input(false);
  readonly isLearningUnit = input(false);

  private readonly screenShape = inject(ScreenShape);
  protected readonly isPortrait = this.screenShape.isPortrait;
  /** Where there is no room for the property table, it comes when it is wanted. */
  protected readonly hasTable = computed(() => !this.isPortrait() && !(this.pageMode() && this.screenShape.isTablet()));
  /**
   * Set to true by the session's write event while there is no fixed table.
   */
  protected readonly sidebarVisible = signal(false);
  /**
   * Templates reach members of the class alone, so the enum is handed on through a field.
   */
  protected readonly exits = EditorExitTarget;
  /**
   * Stays undefined until a panel is in the session, and is made anew when the session gets
   * another panel object.
   */
  protected readonly metaInfo = computed(() => {
    const panel = this.session.panel();
    return panel && new MetaInfoDisplay(panel.meta);
  });
  /**
   * True from the moment somebody cancels until the navigation has settled. It blocks a second
   * cancel and switches off the protection of changes.
   */
  protected readonly isLeaving = signal(false);

  constructor() {
    // These two are asked for so that they come into being: a provider on a component is created
    // when something first injects it, and no field here needs the instances.
    inject(EditorKeys);
    inject(EditorShortcuts);
    inject(ContentRequestFactory).fetchFontStyle();
    // The panel id is the one signal that is tracked. Opening reads and writes others, such as the
    // page mode and the session, and without untracked a change to one of them could load the
    // panel again in the middle of editing.
    effect(() => {
      const panelId = this.panelId();
      untracked(() => void this.open(panelId));
    });
    // With a table on the screen nothing needs to open. On a tablet in page mode hasTable() is
    // false, so the first write event brings up the sidebar. The call without an argument needs
    // the injection context of the constructor.
    this.session.writeEvent.pipe(takeUntilDestroyed()).subscribe(() => this.hasTable() || this.sidebarVisible.set(true));
    // Work in progress counts like an unsaved change, since it would be lost as well. The
    // condition is a function, so it is judged when it is asked for and not when the editor opens.
    protectChanges(() => !this.isLeaving() && (this.progress.isProcessing() || this.loading.hasChanges()), {
      isSaving: this.saving.isStoring,
      // The id is read when the undoing happens, so it belongs to the panel that is open by then.
      undo: () => removeNewPanel(this.panelService, this.toastService, this.panelId()),
    });
    // Whatever happens to the panel later, it is no new one any more.
    inject(DestroyRef).onDestroy(() => this.panelService.markPanelAsSaved(this.panelId()));
  }

  /** Without saving; nobody is asked. */
  protected async cancel(): Promise<void> {
    // A second click while the navigation is still running does nothing.
    if (this.isLeaving()) return;
    // Must come before the navigation, because the protection of changes reads it and would
    // otherwise ask.
    this.isLeaving.set(true);
    void this.audioService.stopAudio();
    // Without a loaded panel there is no parent grid, and undefined is passed on.
    await this.origin.navigateBack(this.session.panel()?.parentGridId);
    // If the editor is still there after the navigation, its changes are protected again and
    // cancelling works once more.
    this.isLeaving.set(false);
  }

  private async open(panelId: number): Promise<void> {
    // The session and the saving get their mode before loading starts, as both are plain copies of
    // the inputs and don't follow them later.
    this.session.pageMode.set(this.pageMode());
    this.saving.isLearningUnit = this.isLearningUnit();
    // When loading reports no success, nothing below runs. The assertion on the next line relies
    // on this: after a success the session holds a panel.
    if (!(await this.loading.open(panelId, this.origin.currentIndex))) return;
    const panel = this.session.panel()!;
    // Nobody waits for the background, so it can't delay the rights.
    void this.gridBackgroundService.applyFirstDesign(panel.parentGridId);
    // Both need the loaded panel but not each other, so they run side by side. Until the rights
    // have arrived, their initial values apply.
    await Promise.all([this.rights.loadPermissions(panel, this.pageMode()), this.tileColors.load(panel)]);
  }
}
