import type { Store } from '../store';
import { fillBoards } from './boards';
import { fillPeople } from './people';

/** Fills an empty store with the example world; one that was filled before stays as people left it. */
export function fillWorld(store: Store): void {
  const facts = store.records<{ id: string; filledAt: string }>('facts');
  if (facts.get('world')) return;
  store.transaction(() => {
    fillPeople(store);
    fillBoards(store);
    facts.put({ id: 'world', filledAt: new Date().toISOString() });
  });
}
