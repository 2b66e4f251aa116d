/*
 * Stores two example terminals and notes a registration event for each.
 */
import { knownGrids } from '../boards/boards';
import { noteEvent, type Terminal } from '../people/terminal';
import type { Store } from '../store/store';

/**
 * Counts back from the present, so the example terminals keep the same age whenever the world is
 * made.
 */
const daysAgo = (days: number) => new Date(Date.now() - days * 24 * 60 * 60 * 1000).toISOString();

/** Terminals that no window belongs to: one has been off for days, one was never set up. */
export function fillOtherTerminals(store: Store): void {
  // Spread first in each terminal, so a value written after it there would win.
  const common = {
    isMaintainanceAllowed: false,
    rootGridId: knownGrids.home,
    rootGridRedirectTimeOut: 0,
    wrongPins: 0,
    nextPinAttempt: 0,
  };
  // A null lastAccessAt together with accessAllowed false makes the workshop terminal the one that
  // was never set up.
  const terminals: Terminal[] = [
    {
      ...common,
      id: 'dining-hall',
      name: 'Terminal im Speisesaal',
      description: 'Zeigt den Speiseplan',
      location: 'Erdgeschoss, neben der Ausgabe',
      registeredAt: daysAgo(120),
      lastAccessAt: daysAgo(9),
      accessAllowed: true,
    },
    {
      ...common,
      id: 'workshop',
      name: 'Terminal in der Werkstatt',
      description: '',
      location: 'Halle 2',
      registeredAt: daysAgo(3),
      lastAccessAt: null,
      accessAllowed: false,
    },
  ];
  for (const terminal of terminals) {
    store.records<Terminal>('terminals').put(terminal);
    noteEvent(store, terminal.id, 'Registration');
  }
}
