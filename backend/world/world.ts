import type { Store } from '../store/store';
import { fillAwkwardCases } from './awkward-cases';
import { fillBoards } from './boards';
import { fillCalendars } from './calendars';
import { fillExercises } from './exercises';
import { fillHabits } from './habits';
import { fillLearningPaths } from './learning-paths';
import { fillLeftovers } from './leftovers';
import { fillLists } from './lists';
import { fillMediaPool } from './media-pool';
import { fillOwnBoards } from './own-boards';
import { fillPeople } from './people';
import { fillProtocols } from './protocols';
import { fillRules } from './rules';
import { fillSurveys } from './surveys';
import { fillTerminal } from './terminal';

/** Fills an empty store with the example world; one that was filled before stays as people left it. */
export function fillWorld(store: Store, terminalPin: string): void {
  const facts = store.records<{ id: string; filledAt: string }>('facts');
  if (facts.get('world')) return;
  store.transaction(() => {
    fillPeople(store);
    fillBoards(store);
    fillCalendars(store);
    fillLists(store);
    fillSurveys(store);
    fillExercises(store);
    fillRules(store);
    fillHabits(store);
    fillOwnBoards(store);
    fillLearningPaths(store);
    fillProtocols(store);
    fillAwkwardCases(store);
    fillMediaPool(store);
    fillLeftovers(store);
    fillTerminal(store, terminalPin);
    facts.put({ id: 'world', filledAt: new Date().toISOString() });
  });
}
