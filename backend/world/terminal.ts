/*
 * Registers the kiosk window's terminal under the id of terminalViewer and then notes its
 * registration as an event.
 */
import { knownGrids } from '../boards/boards';
import type { Store } from '../store/store';
import { hashPin, noteEvent, type Terminal, terminalViewer } from '../people/terminal';

/** The terminal that the kiosk window pretends to be. */
export function fillTerminal(store: Store, pin: string): void {
  // The PIN goes into the record only as the result of hashPin. Access starts out allowed, with no
  // wrong attempts counted.
  store.records<Terminal>('terminals').put({
    id: terminalViewer.id,
    name: 'Terminal im Eingang',
    description: 'Gehört zum Kioskfenster dieses Rechners',
    location: 'Erdgeschoss',
    registeredAt: new Date().toISOString(),
    lastAccessAt: null,
    accessAllowed: true,
    isMaintainanceAllowed: false,
    rootGridId: knownGrids.home,
    rootGridRedirectTimeOut: 120,
    pin: hashPin(pin),
    wrongPins: 0,
    nextPinAttempt: 0,
  });
  noteEvent(store, terminalViewer.id, 'Registration');
}
