// @vitest-environment jsdom
import '@angular/compiler'; // compiles the framework's libraries, which no build has prepared here
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createEnvironmentInjector, type EnvironmentInjector, Injector, provideZonelessChangeDetection } from '@angular/core';
import { of } from 'rxjs';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { GridService } from '../../app/core/boards/grid.service';
import { type StepUp, WayUp } from '../../app/core/boards/way-up';
import { UserService } from '../../app/core/session/current-user/user.service';
import { PolicyHierarchyService } from '../../app/core/session/rights/policy-hierarchy.service';
import { PolicyService } from '../../app/core/session/rights/policy.service';
import { RightsService } from '../../app/core/session/rights/rights.service';
import { fromPolicyRuleDtos } from '../../app/model/mappers/policy-rule.mapper';
import type { PolicyRuleRecord } from '../../app/model/mappers/records/policy-rule.record';
import { Approval, Inheritance } from '../../app/model/options/policy-enums';
import { GroupKind } from '../../app/model/users/group-kind';
import { PolicyActionTable } from '../../app/model/users/policy-tables';
import { Role } from '../../app/model/users/role';
import { Boards, newPanel, type StoredPanel } from '../boards/boards';
import { Store } from '../store/store';
import { type Asker, isRestricted } from './access';
import { newPerson, type Person } from './people';
import { Rights, rulesAbout } from './rights';

const actions = PolicyActionTable.map(({ value }) => value);
/**
 * Each subject is either the person or one group, with the other id null. The ids must match the
 * person stored in the test.
 */
const subjects = [{ userId: 'me', groupId: null }, ...['cooks', 'drivers'].map((groupId) => ({ userId: null, groupId }))];

let folder: string;
let store: Store;
beforeEach(() => (store = new Store((folder = mkdtempSync(join(tmpdir(), 'dadez-rights-'))))));
afterEach(() => {
  // The store is closed first, so that its folder isn't deleted beneath it.
  store.close();
  rmSync(folder, { recursive: true });
});

/** The same numbers in each run, so that a failure comes again. */
function dice(seed: number) {
  // A seed of 0 would stay 0 for ever.
  let state = seed;
  const roll = (sides: number) => {
    // The product stays below 2^53, so the arithmetic is exact. Seed 7 gives 337897 first, and
    // roll(4) makes 1 of it.
    state = (state * 48271) % 2147483647;
    return state % sides;
  };
  return { roll, pick: <T>(list: readonly T[]): T => list[roll(list.length)]! };
}

/** The application's rights of somebody, from the same boards and rules. */
async function rightsInApp(asker: Asker, panels: readonly StoredPanel[]): Promise<PolicyHierarchyService> {
  // Stands in for the climb from a board to the root. Walking the panels backwards works because
  // board numbers rise with depth: from board 3 it yields board 3 with parent 2, then board 2 with
  // parent 1. The copy keeps reverse from turning the caller's list.
  async function* from(gridId: number): AsyncGenerator<StepUp> {
    for (const panel of [...panels].reverse())
      if (panel.navigationGridId && panel.navigationGridId <= gridId)
        yield { gridId: panel.navigationGridId, panel, parentGridId: panel.parentGridId };
  }
  // The service's own rules pass through the application's mapper, so both sides judge the same
  // records.
  const rules = fromPolicyRuleDtos(rulesAbout(asker, store).map((data) => ({ data, meta: {} })) as never);
  // The two rights services are real; what they depend on is replaced by fixed answers. The empty
  // parent injector makes a forgotten dependency fail.
  const services = createEnvironmentInjector(
    [
      provideZonelessChangeDetection(),
      { provide: GridService, useValue: { dadezRootGrid$: of(1) } },
      { provide: WayUp, useValue: { from } },
      { provide: PolicyService, useValue: { getRulesForCurrentUser: () => of(rules) } },
      {
        provide: UserService,
        useValue: { getRoles: async () => [Role.Editor], getGroups: async () => (isRestricted(asker) ? [GroupKind.restrictedEditor] : []) },
      },
      RightsService,
      PolicyHierarchyService,
    ],
    Injector.NULL as EnvironmentInjector,
  );
  const rights = services.get(PolicyHierarchyService);
  await rights.getUserRoles();
  // Loaded for all four boards beforehand, because the test then asks may without waiting.
  await rights.loadRights([1, 2, 3, 4]);
  return rights;
}

// Checks one direction only: something the service allows but the application doesn't offer is no
// failure.
it('whatever the rules, the application offers nothing that the service refuses', async () => {
  const boards = new Boards(store);
  const records = store.records<PolicyRuleRecord>('policy rules');
  const groups = ['cooks', 'drivers'].map((id) => ({ id, name: id }));
  // Membership in both groups makes each of the three subjects concern this person.
  store.records<Person>('people').put({ ...newPerson({ id: 'me' }), groups });
  const { roll, pick } = dice(7);
  // Four boards, one behind the other.
  const panels = [1, 2, 3, 4].map((gridId) => {
    // Panels 10, 20, 30 and 40 lie on boards 1 to 4; each leads to the next board, the last one
    // nowhere.
    const place = { id: gridId * 10, parentGridId: gridId, row: 0, column: 0 };
    return boards.panels.put({
      ...newPanel(place, { id: 'me', name: '', roles: [], groups: [] }),
      navigationGridId: gridId < 4 ? gridId + 1 : null,
    });
  });
  const wrong: unknown[] = [];
  let offered = 0;
  for (let round = 0; round < 300; round++) {
    const asker: Asker = { id: 'me', name: '', roles: ['Bearbeiter'], groups: round % 2 ? ['Restriktierter Bearbeiter'] : [] };
    // One to four rules, each action included in about two of five cases. The dice are rolled in
    // the order of these properties, so reordering them changes all later rounds.
    const rules = Array.from({ length: 1 + roll(4) }, (_, index): PolicyRuleRecord => ({
      id: index + 1,
      subject: pick(subjects),
      approval: pick([Approval.Allow, Approval.Deny]),
      inheritance: pick([Inheritance.Self, Inheritance.SelfAndChildren, Inheritance.ChildrenOnly]),
      actions: actions.filter(() => roll(5) < 2),
      target: { panelId: pick(panels).id },
    }));
    // Ids start at 1 in each round, so after a round of four rules a round of two would otherwise
    // keep the old rules 3 and 4.
    for (const { id } of records.all()) records.remove(id);
    for (const rule of rules) records.put(rule);
    const [app, service] = [await rightsInApp(asker, panels), new Rights(store, asker)];
    // Each entry holds the action, the application's answer and the service's. Changing a board's
    // settings is compared per board, so the same action is dropped for panels.
    const offers = [
      ...panels.flatMap((panel) => actions.map((action) => [action, app.may(action, panel), service.may(action, panel)] as const)),
      ...panels.map(({ parentGridId: id }) => ['board', app.mayChangeBoard(id), service.mayOnBoard('UpdateGridSettings', id)] as const),
    ].filter(([action, isOffered]) => isOffered && action !== 'UpdateGridSettings');
    offered += offers.length;
    wrong.push(...offers.flatMap(([action, , isAllowed]) => (isAllowed ? [] : [{ action, asker, rules }])));
  }
  // Without enough offers an empty list of wrong ones would prove nothing.
  expect(offered).toBeGreaterThan(1000);
  // Two examples keep the failure message short; each carries the asker and rules needed to replay
  // it.
  expect(wrong.slice(0, 2)).toEqual([]);
});
