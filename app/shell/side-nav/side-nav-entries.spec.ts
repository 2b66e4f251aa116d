/*
 * Checks which entries SideNavEntries offers to whom, and what choosing one does. setup() builds
 * the real class over small substitutes and hands back the entries, a way to choose one by its
 * label, and the navigation substitute to inspect. It configures TestBed, so each test calls it
 * before injecting anything itself. Visibility is tested by asking isFor directly, without
 * rendering the navigation.
 */
import { TestBed } from '@angular/core/testing';
import { throwError } from 'rxjs';
import { LearningManagementGridService } from '../../core/boards/learning-management-grid.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { AppConfigService } from '../../core/platform/config/app-config.service';
import { LearningPathNavigationService } from '../../core/resources/learning-paths/learning-path-navigation.service';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { NavigationOrigin } from '../../model/options/navigation-origin';
import { Role } from '../../model/users/role';
import { SideNavEntries } from './side-nav-entries';
import type { SideNavSituation } from './side-nav-entry';

function setup(remoteMaintenanceUrl?: string) {
  // Holds just what these tests touch. The origin starts at GRID so that the last test can tell
  // whether it was changed.
  const navigationService = { origin: NavigationOrigin.GRID, navigateToPanelRecycleBin: vi.fn() };
  // The error arises on subscription, as a failed request would, and not when the method is
  // called.
  const getRootLearningManagementGridId = () => throwError(() => new Error('offline'));
  TestBed.configureTestingModule({
    providers: [
      SideNavEntries,
      { provide: NavigationService, useValue: navigationService },
      { provide: LearningManagementGridService, useValue: { getRootLearningManagementGridId } },
      { provide: LearningPathNavigationService, useValue: {} },
      { provide: AppConfigService, useValue: { getAppConfig: () => ({ remoteMaintenanceUrl }) } },
    ],
  });
  // The current board is unknown in every test, which brings the fallback to board 1 into play.
  const entries = TestBed.inject(SideNavEntries).create(() => undefined, vi.fn());
  // A label that doesn't exist does nothing and raises no error, so a misspelt one shows up only
  // in the expectation that follows.
  const choose = (label: string) => entries.find((entry) => entry.label === label)?.command?.({} as never);
  return { entries, choose, navigationService };
}

/**
 * The entries without isFor. They are taken out of the result, so the table below names only what
 * depends on the situation.
 */
const always = ['Home', 'Favoriten', 'Papierkorb', 'Statistik'];

it.each<[string, Partial<SideNavSituation>, string[]]>([
  ['an editor', { roles: [Role.Editor] }, ['Kalenderverwaltung', 'Umfragen', 'Listen', 'Medienpool', 'Tastenmarktplatz']],
  ['an editor of this board', { roles: [Role.Viewer], canEditGrid: true }, ['Ebenen-Bearbeitung']],
  [
    'a coordinator without terminals',
    { roles: [Role.Coordinator] },
    ['Benutzerverwaltung', 'Kalenderverwaltung', 'Lernsystem', 'Umfragen', 'Listen', 'Systemeinstellung'],
  ],
  ['an administrator with terminals', { roles: [Role.Administrator], hasTerminals: true }, []],
])('offers %s what belongs to the job', (_, known, expected) => {
  // Rights and terminals count as known and absent unless a row says otherwise. An administrator
  // with terminals still gets nothing extra, because the terminal entry asks for the coordinator
  // role.
  const situation = { roles: [], canEditGrid: false, hasTerminals: false, ...known };
  const labels = setup()
    .entries.filter(({ isFor }) => !isFor || isFor(situation))
    .map(({ label }) => label);
  // toEqual also compares the order, so each row lists its labels in the order in which create()
  // returns them.
  expect(labels.filter((label) => !always.includes(label))).toEqual(expected);
});

it.each([
  ['https://help.example', true],
  ['javascript:alert(1)', false],
  [undefined, false],
])('offers remote maintenance only at a web address (%s)', (url, isOffered) => {
  const entry = setup(url).entries.find(({ label }) => label === 'Fernwartung');
  // No roles and no rights: the address alone decides. toBe(false) also rules out undefined, which
  // would mean that the answer isn't known yet.
  expect(entry?.isFor?.({ roles: [], canEditGrid: false, hasTerminals: false })).toBe(isOffered);
});

it('opens the recycle bin of board 1 when nobody knows the current one', () => {
  const { choose, navigationService } = setup();
  choose('Papierkorb');
  expect(navigationService.navigateToPanelRecycleBin).toHaveBeenCalledWith(1);
});

it('leaves the present board in working order when the learning contents cannot be found', async () => {
  const { choose, navigationService } = setup();
  // The spy has to be in place before the entry is chosen, as the command starts the lookup at
  // once.
  const error = vi.spyOn(TestBed.inject(ToastService), 'error');
  choose('Lernsystem');
  // The command returns nothing to wait for, so the test polls until the failure has been reported
  // and only then looks at the origin.
  await vi.waitFor(() => expect(error).toHaveBeenCalledOnce());
  expect(navigationService.origin).toBe(NavigationOrigin.GRID);
});
