/*
 * Builds the list of side navigation entries, each with a label, an icon and either a command or
 * an address to open. The list is made once, but nothing in it is decided then: isFor is asked
 * later with the situation of the moment, and commands ask for the current board when they are
 * chosen. Most commands hand straight over to a navigation service. Opening the learning system
 * first has to look up its board, and so can fail or be overtaken by another navigation.
 */
import { Injectable, inject } from '@angular/core';
import { firstValueFrom, takeUntil } from 'rxjs';
import { LearningManagementGridService } from '../../core/boards/learning-management-grid.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { AppConfigService } from '../../core/platform/config/app-config.service';
import { isWebAddress } from '../../core/platform/http/safe-address';
import { LearningPathNavigationService } from '../../core/resources/learning-paths/learning-path-navigation.service';
import { Dialogs } from '../../core/dialogs/dialogs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { NavigationOrigin } from '../../model/options/navigation-origin';
import { Role } from '../../model/users/role';
import { type SideNavEntry, forRoles, forTerminalStaff } from './side-nav-entry';

/** The side navigation's entries and what they do. */
@Injectable()
export class SideNavEntries {
  private readonly navigationService = inject(NavigationService);
  private readonly learningManagementGridService = inject(LearningManagementGridService);
  private readonly learningPathNavigationService = inject(LearningPathNavigationService);
  private readonly dialogs = inject(Dialogs);
  private readonly toastService = inject(ToastService);
  /**
   * Read once, when the service is created, so the configuration has to be loaded by then. The
   * entry's address and its isFor both use this value and can't disagree.
   */
  private readonly remoteMaintenanceUrl = inject(AppConfigService).getAppConfig().remoteMaintenanceUrl;

  /**
   * @param gridId the board that screens without one of their own came from
   * @param openFavorites shows the favourites beside the drawer
   */
  create(gridId: () => number | undefined, openFavorites: () => void): SideNavEntry[] {
    const navigation = this.navigationService;
    const { Coordinator, Editor, Teacher } = Role;
    // Shared by the entry and its first sub-entry. The promise can be dropped because the method
    // reports its failures itself.
    const openLearningManagement = () => void this.openLearningManagement();
    // The order matters beyond looks: SideNavComponent shows nothing from the first entry whose
    // isFor answers undefined. While canEditGrid is unknown, at most the seven entries above
    // „Ebenen-Bearbeitung“ appear, so an entry with a slow answer holds back everything placed
    // below it.
    return [
      { label: 'Home', icon: 'custom-icon-home', command: () => navigation.navigateToHome() },
      { label: 'Favoriten', icon: 'custom-icon-favorite-marked', command: openFavorites },
      {
        label: 'Benutzerverwaltung',
        icon: 'custom-icon-users',
        highlightRoutes: ['user-management'],
        isFor: forRoles(Teacher, Coordinator),
        // gridId is called here and not in create(), so the board is that of the moment of
        // choosing. It may be undefined, which is passed on as it is.
        command: () => navigation.navigateToUserManagement(gridId()),
      },
      {
        label: 'Kalenderverwaltung',
        icon: 'custom-icon-calendar',
        highlightRoutes: ['calendar-management'],
        isFor: forRoles(Teacher, Coordinator, Editor),
        command: () => navigation.navigateToCalendarManagement(gridId()),
      },
      {
        label: 'Lernsystem',
        icon: 'custom-icon-school',
        highlightRoutes: ['learning-management/:gridId', 'learning-path-management'],
        isFor: forRoles(Teacher, Coordinator),
        command: openLearningManagement,
        items: [
          { label: 'Inhalte', icon: 'custom-icon-grid-6', command: openLearningManagement },
          { label: 'Lernpfade', icon: 'custom-icon-route', command: () => this.learningPathNavigationService.learningpathManagement() },
        ],
      },
      {
        label: 'Umfragen',
        icon: 'custom-icon-survey',
        highlightRoutes: ['survey-management'],
        isFor: forRoles(Teacher, Coordinator, Editor),
        command: () => navigation.navigateToSurveyManagment(),
      },
      {
        label: 'Listen',
        icon: 'custom-icon-list-check',
        highlightRoutes: ['list-management'],
        isFor: forRoles(Teacher, Coordinator, Editor),
        command: () => navigation.navigateToListManagment(),
      },
      {
        label: 'Ebenen-Bearbeitung',
        icon: 'custom-icon-grid',
        highlightRoutes: ['grid/:gridId/edit'],
        // Hands on undefined while the rights are still being asked for, which makes the entry
        // wait; false leaves it out for good in that situation.
        isFor: ({ canEditGrid }) => canEditGrid,
        // The editor is opened for one particular board, so board 1 stands in when none is known.
        command: () => navigation.navigateToGridEditor(gridId() ?? 1),
      },
      {
        label: 'Systemeinstellung',
        icon: 'custom-icon-settings',
        highlightRoutes: ['system-management'],
        isFor: forRoles(Coordinator),
        command: () => navigation.navigateToSystemManagement(gridId()),
      },
      {
        label: 'Medienpool',
        icon: 'custom-icon-perm-media',
        highlightRoutes: ['media-pool'],
        isFor: forRoles(Editor),
        command: () => navigation.navigateToMediaPool(),
      },
      {
        label: 'Tastenmarktplatz',
        icon: 'custom-icon-storefront',
        highlightRoutes: ['panel-marketplace'],
        isFor: forRoles(Editor),
        command: () => navigation.navigateToPanelMarketplace(),
      },
      {
        label: 'Papierkorb',
        icon: 'custom-icon-delete',
        highlightRoutes: ['grid/:gridId/recycle-bin'],
        // Without isFor this is offered to everybody, so it may well be chosen where no board is
        // known; board 1 is used then. The ?? replaces only a missing id, not 0.
        command: () => navigation.navigateToPanelRecycleBin(gridId() ?? 1),
      },
      {
        label: 'Geräteverwaltung',
        icon: 'custom-icon-devices',
        highlightRoutes: ['admin-console'],
        isFor: forTerminalStaff,
        // For coordinators the answer stays undefined until the terminals are counted, and the
        // entries below wait with it. Anyone else gets false at once, whatever the count.
        command: () => navigation.navigateToAdminConsole(),
      },
      {
        label: 'Fernwartung',
        icon: 'custom-icon-desktop',
        url: this.remoteMaintenanceUrl,
        // An operator without such a page has named none.
        isFor: () => isWebAddress(this.remoteMaintenanceUrl),
      },
      {
        label: 'Statistik',
        icon: 'custom-icon-chart-bar',
        highlightRoutes: ['statistic-console'],
        // Open to everybody, but as the last entry it appears only when all those above have their
        // answer.
        command: () => navigation.navigateToStatisticConsole(),
      },
    ];
  }

  /** The area changes only once its board is known: until then the present board has to go on working. */
  private async openLearningManagement(): Promise<void> {
    try {
      // Leaving the screen completes the lookup without a value. firstValueFrom would then reject
      // and a failure would be shown to somebody who has simply moved on; the default value turns
      // this case into undefined.
      const gridId = await firstValueFrom(
        this.learningManagementGridService.getRootLearningManagementGridId().pipe(takeUntil(this.dialogs.leavingScreen())),
        { defaultValue: undefined },
      );
      // Two cases end quietly: the lookup was cut short, or the id arrived while another
      // navigation was already under way, which must not be overridden.
      if (gridId === undefined || this.navigationService.isLeaving()) return; // to somewhere else
      // Area and board are handed over together, after the lookup, so a failed lookup leaves the
      // present area as it was. The await brings a failed navigation into the catch below.
      await this.navigationService.navigateToArea(NavigationOrigin.LEARNING_MANAGEMENT, gridId);
    } catch (error) {
      showFailure(this.toastService, 'Das Lernsystem konnte nicht geöffnet werden.', error);
    }
  }
}
