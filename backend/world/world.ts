import type { Store } from '../store';
import { fillBoards } from './boards';
import { fillLearningPaths } from './learning-paths';
import { fillPeople } from './people';
import { fillTerminal } from './terminal';

/** Fills an empty store with the example world; one that was filled before stays as people left it. */
export function fillWorld(store: Store, terminalPin: string): void {
  const facts = store.records<{ id: string; filledAt: string }>('facts');
  if (facts.get('world')) return;
  store.transaction(() => {
    fillPeople(store);
    fillBoards(store);
    fillLearningPaths(store);
    fillTerminal(store, terminalPin);
    facts.put({ id: 'world', filledAt: new Date().toISOString() });
  });
}
