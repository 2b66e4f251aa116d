/*
 * Checks how entries of a panel's history are described and whether they can be undone. Each row
 * gives an entry with its title, colour and reversibility, first for a panel without a sub-menu
 * and then for one that has it.
 */
import { TestBed } from '@angular/core/testing';
import { EditHistoryChange, EditHistoryEntry } from '../../model/board/edit-history-entry';
import type { Panel } from '../../model/board/panel';
import { PersonName } from '../../model/board/person-name';
import { ActionReversibility } from '../../model/options/action-reversibility';
import { CoreHttpService } from '../platform/http/core-http.service';
import { EditingHistoryService } from './editing-history.service';
import { NavigationService } from '../navigation/navigation.service';
import { PanelService } from './panel.service';

const { Reversable, Irreversable, DisabledInCurrentState } = ActionReversibility;

/**
 * The change always names NavigationGridId, but the service looks at it only when the action is
 * 'navigationgrid'. In the other rows action and method alone decide.
 */
function entry(httpMethod: string, action: string, oldValue: string | null = null, newValue: string | null = null): EditHistoryEntry {
  const changes = [new EditHistoryChange(1, 'NavigationGridId', oldValue, newValue)];
  return new EditHistoryEntry(1, new Date(), new PersonName('Anna', 'Berg'), 7, httpMethod, action, changes);
}

describe('EditingHistoryService', () => {
  it.each([
    [entry('PUT', 'navigationgrid', '4', '5'), 'Untermenü geändert', 'rgba(255,255,0, 0.5)', Irreversable],
    [entry('POST', 'navigationgrid', null, '5'), 'Untermenü erstellt', 'rgba(0,255,0,0.5)', Irreversable],
    [entry('DELETE', 'navigationgrid', '4'), 'Untermenü gelöscht', 'rgba(255,0,0,0.5)', Reversable],
    [entry('POST', 'panels'), 'Taste erstellt', 'rgba(0,255,0,0.5)', Irreversable],
    [entry('PUT', 'position'), 'Taste verschoben', 'rgba(255,255,0, 0.5)', Irreversable],
    [entry('DELETE', 'panels'), 'DELETE: panels', 'transparent', Irreversable],
  ])('describes what was done: %#', (done, title, color, reversibility) => {
    // Empty objects are enough here, since titles, colours and reversibility are worked out from
    // the arguments without a call to these services.
    const others = [CoreHttpService, NavigationService, PanelService].map((provide) => ({ provide, useValue: {} }));
    TestBed.configureTestingModule({ providers: others });
    const history = TestBed.inject(EditingHistoryService);
    expect([history.createTitle(done), history.calculateColor(done)]).toEqual([title, color]);
    expect(history.canRestore(done, {} as Panel)).toBe(reversibility);
    // An existing sub-menu turns only Reversable into DisabledInCurrentState. Irreversable stays,
    // because the entry is judged before the panel is looked at.
    const withSubMenu = { navigationGridId: 5 } as Panel;
    expect(history.canRestore(done, withSubMenu)).toBe(reversibility === Reversable ? DisabledInCurrentState : Irreversable);
  });
});
