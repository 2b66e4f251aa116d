/*
 * Checks how BoardNavigation turns a spoken sentence or a panel into a call to the navigation
 * service. `setup` puts small fakes around it that write opened targets and spoken texts into two
 * arrays, which the tests then compare. The first table goes through `tryToOpenPanelByName`, which
 * hands a found tile on to `handleNavigationOpen`; the later tests call that method directly.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NavigationService } from '../../core/navigation/navigation.service';
import type { Panel } from '../../model/board/panel';
import { InteractionService } from '../../interaction/interaction.service';
import { PanelTouch } from '../panel/panel-touch';
import { BoardLoader } from './board-loader';
import { BoardNavigation } from './board-navigation';
import { BoardState } from './board-state';
import { DateSimulation } from './date-simulation';

/**
 * `scanned` does two things: it is the selected panel, and its mere presence makes `getIsScanning`
 * true.
 */
function setup(panels: Partial<Panel>[], scanned?: Partial<Panel>) {
  const opened: string[] = [];
  const spoken: string[] = [];
  TestBed.configureTestingModule({
    providers: [
      BoardNavigation,
      { provide: BoardState, useValue: { readablePanels: () => panels, isOpening: () => false, selectedPanel: signal(scanned) } },
      { provide: BoardLoader, useValue: {} },
      { provide: PanelTouch, useValue: { followToCalendar: async ({ linkedPanelId }: Panel) => linkedPanelId === 8 } },
      { provide: DateSimulation, useValue: { reset: () => undefined } },
      { provide: InteractionService, useValue: { getIsScanning: () => !!scanned, playSound: async (text: string) => spoken.push(text) } },
      {
        provide: NavigationService,
        useValue: {
          // The kind of target is recorded with the id, so the right id sent to the wrong view
          // fails too.
          navigateToGrid: (id: number) => opened.push(`board ${id}`),
          navigateToPanel: (id: number) => opened.push(`pages ${id}`),
          navigateToCalendarView: (id: number) => opened.push(`calendar ${id}`),
        },
      },
    ],
  });
  return { navigation: TestBed.inject(BoardNavigation), opened, spoken };
}

const food = { name: 'Essen!', navigationGridId: 4 };
/**
 * The scan case passes this same object as tile and as `scanned`: the lookup uses `includes`,
 * which compares by identity, so a copy would not count as a tile of the board.
 */
const weather = { name: 'Wetter', id: 5, hasPageContent: true };

it.each<[string, string, Partial<Panel>[], Partial<Panel> | undefined, string[]]>([
  ['whatever stands around its name', 'Robo, öffne ESSEN bitte', [{ name: ' ' }, food, weather], undefined, ['board 4']],
  ['however many others are named in it', 'Robo, öffne Wetter', [{ name: 'Wette' }, weather], undefined, ['pages 5']],
  ['being read in a scan', 'Robo, öffne', [{ name: '' }, food, weather], weather, ['pages 5']],
  ['only when it is named', 'Robo, öffne das Tor', [{ name: '' }, food], undefined, []],
])('opens a tile by voice, %s', async (_case, text, panels, scanned, expected) => {
  const { navigation, opened } = setup(panels, scanned);
  const isKnown = await navigation.tryToOpenPanelByName(text);
  // An empty expectation also stands for the answer false, as in "das Tor", which names no tile.
  expect([opened, isKnown]).toEqual([expected, expected.length > 0]);
});

// Rows with several targets fix which one wins: a panel's own board 4 goes ahead of its page
// content, but the linked panel's pages go ahead of its board 6.
it.each<[string, Partial<Panel>]>([
  ['board 4', { navigationGridId: 4, hasPageContent: true }],
  ['board 6', { linkedPanelId: 2, linkedPanelNavigationGridId: 6 }],
  ['calendar 7', { calendarViewId: 7 }],
  ['pages 2', { linkedPanelId: 2, linkedPanelNavigationGridId: 6, hasLinkedPanelPageContent: true }],
  ['pages 5', weather],
])('leads to the %s', (target, panel) => {
  const { navigation, opened } = setup([]);
  navigation.handleNavigationOpen(panel as Panel);
  expect(opened).toEqual([target]);
});

it('says so when a tile leads nowhere', async () => {
  const { navigation, opened, spoken } = setup([]);
  // The fake `followToCalendar` succeeds for 8 only, so this panel stays silent and just "Leer" is
  // announced.
  navigation.handleNavigationOpen({ name: 'Wie „Diese Woche“', linkedPanelId: 8 } as Panel);
  navigation.handleNavigationOpen({ name: 'Leer' } as Panel);
  // The message is spoken in a `then` callback; one microtask turn lets it run before the
  // comparison.
  await Promise.resolve();
  expect([opened, spoken]).toEqual([[], ['Die Taste hat keinen Inhalt. Sie bleiben in der aktuellen Ebene.']]);
});
