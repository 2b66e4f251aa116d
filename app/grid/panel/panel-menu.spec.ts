import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { MenuItem } from 'primeng/api';
import { of, throwError } from 'rxjs';
import { EditingHistoryService } from '../../core/boards/editing-history.service';
import { FeatureService } from '../../core/boards/feature.service';
import { GridService } from '../../core/boards/grid.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { UserService } from '../../core/session/current-user/user.service';
import { PanelClipboardService } from '../../core/boards/panel-clipboard.service';
import { PanelService } from '../../core/boards/panel.service';
import { LearningPathService } from '../../core/resources/learning-paths/learning-path.service';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import { RightsService } from '../../core/session/rights/rights.service';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import type { Panel } from '../../model/board/panel';
import { emptyPanelMeta } from '../../model/board/panel-meta';
import { Role } from '../../model/users/role';
import { aPanel } from '../../testing/a-panel';
import { PanelMenu } from './panel-menu';
import type { PanelComponent } from './panel.component';

interface Situation {
  roles?: Role[];
  /** Actions that the rights refuse. */
  refused?: string[];
  hasAi?: boolean;
  arePathsUnknown?: boolean;
}

async function open(panel: Partial<Panel>, { roles = [Role.Editor], refused = [], hasAi = false, arePathsUnknown }: Situation = {}) {
  const may = (action: string) => !refused.includes(action);
  const toastService = { error: vi.fn() };
  const requirements$ = arePathsUnknown ? throwError(() => new Error()) : of({ deleted: [] });
  TestBed.configureTestingModule({
    providers: [
      {
        provide: PolicyHierarchyService,
        useValue: { roles, may, mayChangeBoard: () => true, isCoordinator: () => roles.includes(Role.Coordinator) },
      },
      { provide: RightsService, useValue: { checkInheritance: async () => true } },
      { provide: LearningPathService, useValue: { getPanelUnitRequirements: () => requirements$ } },
      { provide: FeatureService, useValue: { checkFeature: () => hasAi } },
      { provide: UserService, useValue: { person: () => 'lena' } },
      { provide: ToastService, useValue: toastService },
      ...[NavigationService, EditingHistoryService, GridService, PanelService].map((provide) => ({ provide, useValue: {} })),
    ],
  });
  const clipboard = TestBed.inject(PanelClipboardService);
  const shared = { model: [] as MenuItem[], show: () => undefined, hide: vi.fn() };
  const tile = { panel: signal(aPanel(panel)), contextMenu: signal(shared), origin: () => 0, currentGridId: () => 1 };
  const menu = TestBed.runInInjectionContext(() => new PanelMenu(tile as unknown as PanelComponent));
  await menu.open(new MouseEvent('contextmenu'));
  const entries = shared.model.filter(({ label }) => label);
  const labels = entries.map(({ label, disabled }) => (disabled ? `(${label})` : label));
  const choose = (name: string) => entries.find(({ label }) => label === name)?.command?.({});
  return { labels, choose, clipboard, toastService, menu, shared };
}

const always = ['Taste exportieren', 'Taste kopieren'];

it.each<{ case: string; panel: Partial<Panel>; situation?: Situation; labels: string[] }>([
  {
    case: 'a panel that leads nowhere',
    panel: {},
    labels: [
      'Taste bearbeiten',
      'Seiteninhalt bearbeiten',
      'Untermenü erstellen',
      'Kalenderansicht erstellen',
      ...always,
      'Taste ausschneiden',
      'Taste löschen',
      'Versionen',
    ],
  },
  {
    case: 'a panel with a board behind it',
    panel: { navigationGridId: 4 },
    labels: [
      'Taste bearbeiten',
      'Seiteninhalt bearbeiten',
      '(Kalenderansicht erstellen)',
      ...always,
      'Taste ausschneiden',
      'Taste löschen',
      'Untermenü löschen',
      'Versionen',
    ],
  },
  {
    case: 'a panel with a calendar view, to a coordinator',
    panel: { calendarViewId: 5 },
    situation: { roles: [Role.Coordinator] },
    labels: [
      'Taste bearbeiten',
      'Seiteninhalt bearbeiten',
      '(Untermenü erstellen)',
      'Kalenderansicht bearbeiten',
      ...always,
      'Taste ausschneiden',
      'Taste löschen',
      'Kalenderansicht entfernen',
      'Berechtigungen anpassen',
    ],
  },
  {
    case: 'a linked panel, where an AI makes tasks',
    panel: { linkedPanelId: 9 },
    situation: { hasAi: true },
    labels: [
      'Taste bearbeiten',
      '(Seiteninhalt bearbeiten)',
      '(Untermenü erstellen)',
      '(Kalenderansicht erstellen)',
      ...always,
      'Taste ausschneiden',
      'Taste löschen',
      'Versionen',
      'Aufgabentaste erstellen',
    ],
  },
  {
    case: 'a panel that may hardly be changed',
    panel: { navigationGridId: 4 },
    situation: { refused: ['UpdatePanelContent', 'UpdatePageContent', 'CreateSubgrid', 'DeleteSubgrid', 'UpdatePosition', 'Delete'] },
    labels: [
      '(Taste bearbeiten)',
      '(Seiteninhalt bearbeiten)',
      '(Kalenderansicht erstellen)',
      ...always,
      '(Taste ausschneiden)',
      '(Taste löschen)',
      '(Untermenü löschen)',
      'Versionen',
    ],
  },
  { case: 'a panel that a view shows here', panel: { meta: emptyPanelMeta() }, labels: ['Ansicht bearbeiten'] },
])('offers what fits $case', async ({ panel, situation, labels }) => {
  expect((await open(panel, situation)).labels).toEqual(labels);
});

it('closes with its tile, and leaves alone what another one has opened since', async () => {
  const { menu, shared, choose, clipboard } = await open({});
  menu.close();
  expect(shared.hide).toHaveBeenCalledOnce();
  choose('Taste ausschneiden'); // while it fades out
  expect(clipboard.popPanelId()).toBeUndefined();

  TestBed.resetTestingModule();
  const former = await open({});
  former.shared.model = [];
  former.menu.close();
  expect(former.shared.hide).not.toHaveBeenCalled();
});

it('cuts only when it is known that no learning path is lost by it', async () => {
  const cut = vi.fn();
  const { choose, clipboard } = await open({});
  clipboard.panelId$.subscribe(cut);
  choose('Taste ausschneiden');
  expect(cut).toHaveBeenLastCalledWith({ id: 7, isCut: true });

  TestBed.resetTestingModule();
  localStorage.clear();
  const blind = await open({}, { arePathsUnknown: true });
  blind.choose('Taste ausschneiden');
  expect(blind.clipboard.popPanelId()).toBeUndefined();
  expect(blind.toastService.error).toHaveBeenCalledOnce();
});
