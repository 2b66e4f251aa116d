import { HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AccessibilityService } from '../../core/session/accessibility/accessibility.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { PanelService } from '../../core/boards/panel.service';
import { SelectedPanelsService } from '../../core/boards/selected-panels.service';
import { StatisticsService } from '../../core/boards/statistics.service';
import { ScreenShape } from '../../core/platform/browser/screen-shape';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import { AudioService } from '../../core/media/sound/audio.service';
import { untilHeard } from '../../core/media/sound/until-heard';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { UserSettingsService } from '../../core/resources/people/user-settings.service';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import type { Panel } from '../../model/board/panel';
import type { NavigationOrigin } from '../../model/options/navigation-origin';
import { InteractionService, type ReachableTile } from '../../interaction/interaction.service';
import { type PanelTarget, openTarget, panelTarget } from './panel-target';
import { TileSurroundings } from './tile-surroundings';

/** What a touch on a tile sets off. One instance serves all tiles. */
@Injectable({ providedIn: 'root' })
export class PanelTouch {
  private readonly surroundings = inject(TileSurroundings);
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private readonly statisticsService = inject(StatisticsService);
  private readonly audioService = inject(AudioService);
  private readonly panelService = inject(PanelService);
  private readonly userSettingsService = inject(UserSettingsService);
  private readonly toastService = inject(ToastService);
  private readonly navigationService = inject(NavigationService);
  private readonly selectedPanelsService = inject(SelectedPanelsService);
  private readonly accessibilityService = inject(AccessibilityService);
  private readonly interactionService = inject(InteractionService);
  private readonly isPortrait = inject(ScreenShape).isPortrait;
  private touchedTile?: Element;

  /** Gestures read the tiles; only they open them then. */
  get isLeftToGestures(): boolean {
    return this.accessibilityService.isGestureControlled;
  }

  /** To be called for a finger: a scan doesn't read on over what it has touched. */
  choose(open: () => Promise<void>, tile?: ReachableTile): Promise<void> {
    return this.interactionService.choose(open, tile);
  }

  /** The class "touched" is on one tile at a time: it looks pressed while its board waits for the next. */
  markAsTouched(tile: Element): void {
    this.forgetTouched();
    this.touchedTile = tile;
    tile.classList.add('touched');
  }

  /** Another board shows other panels on its tiles. */
  forgetTouched(): void {
    this.touchedTile?.classList.remove('touched');
    this.touchedTile = undefined;
  }

  wasTouchedLast(tile: Element): boolean {
    return tile === this.touchedTile;
  }

  mayRead(panel: Panel): boolean {
    return this.policyHierarchyService.may('Read', panel);
  }

  /** Staff are choosing several tiles of a board. */
  get isSelecting(): boolean {
    return this.selectedPanelsService.selectionActive;
  }

  clearSelection(): void {
    this.selectedPanelsService.selectedPanelIds = [];
  }

  /** Nobody waits for the answer: a touch that isn't counted is a touch all the same. */
  count({ id }: Panel): void {
    this.statisticsService.onPanelClick(id, this.surroundings.isViewer()).subscribe({ error: loggedWithRequest });
  }

  /** Silences what is playing and plays the panel's own sound. Tells whether the touch still counts when it is over. */
  async playTransitionAudio(panel: Panel): Promise<boolean> {
    const audio = panel.panelContentDescriptors[0]?.layoutContent.cells[0]?.content.audioContents[0];
    const isSkipped = this.surroundings.canEdit() && !!this.userSettingsService.get('SkipTransitionAudio');
    if (!audio || isSkipped) {
      void this.audioService.stopAudio();
      return true;
    }
    this.panelService.audioPanelId = panel.id;
    try {
      // Cut off by the next touch, or because somebody has left the board, it leads nowhere.
      return (await untilHeard(this.audioService, this.audioService.playAudioContent(audio))) === 'ended';
    } catch (error) {
      const isOffline = error instanceof HttpErrorResponse && error.status === 0;
      // The next screen can't be had either, and says so itself.
      if (!isOffline || panelTarget(panel).kind === 'nothing')
        showFailure(this.toastService, { summary: 'Audio konnte nicht abgespielt werden' }, error);
      return true;
    }
  }

  /** Resolves when the target's screen is there. */
  follow(target: PanelTarget, panel: Panel, origin: NavigationOrigin): Promise<unknown> {
    if (target.kind !== 'nothing') this.clearSelection();
    const arrival = openTarget(target, this.navigationService, origin) ?? this.stay(target, panel);
    if (this.isPortrait()) {
      this.navigationService.mobilePanelPath = [...this.navigationService.mobilePanelPath, panel.id];
    }
    // It goes on with the next screen.
    const leadsOn = target.kind !== 'nothing' && target.kind !== 'emptyLink';
    if (leadsOn && this.interactionService.getIsScanning()) this.interactionService.stopGridScan(false);
    return arrival;
  }

  /** Of a linked tile, boards tell only whether it has pages or a board. Gives whether it leads to a calendar. */
  async followToCalendar({ linkedPanelId }: Panel): Promise<boolean> {
    if (!linkedPanelId) return false;
    const { href } = location;
    const linked = await firstValueFrom(this.panelService.getById(linkedPanelId)).catch(() => undefined); // logged with the request
    if (!linked?.calendarViewId) return false;
    // Somebody may have gone on meanwhile.
    if (location.href === href) await this.navigationService.navigateToCalendarView(linked.calendarViewId);
    return true;
  }

  /** Tells people who can't see that the screen stays the same. */
  private async stay({ kind }: PanelTarget, panel: Panel): Promise<void> {
    if (kind === 'emptyLink') await this.followToCalendar(panel);
    if (kind !== 'nothing') return;
    const { currentConfig, currentOverrideAccessibilitySettings } = this.accessibilityService;
    const isReading = this.accessibilityService.getIsActive() && !!currentConfig?.voiceOutput.readAdditionalInfo;
    if (isReading || currentOverrideAccessibilitySettings) await this.accessibilityService.playSound('Kein weiterer Inhalt');
  }
}
