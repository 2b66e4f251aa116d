import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';
import type { Asker } from './access';
import { found } from '../store/refusal';
import type { Store } from '../store/store';

/** The kiosk window logs nobody in: on a terminal, everybody is a viewer. */
export const terminalViewer: Asker = { id: 'terminal', name: '', roles: ['Betrachter'], groups: [] };

/** A registered terminal. The example world has one: the one whose viewer is above. */
export interface Terminal {
  id: string;
  name: string;
  description: string;
  location: string;
  registeredAt: string;
  lastAccessAt: string | null;
  accessAllowed: boolean;
  isMaintainanceAllowed: boolean;
  rootGridId: number;
  rootGridRedirectTimeOut: number;
  /** Salt and hash; absent: it has none yet. */
  pin?: string;
  wrongPins: number;
  /** Milliseconds since 1970. */
  nextPinAttempt: number;
}

export interface TerminalCommand {
  id: number;
  terminalId: string;
  /** 0 register again, 1 open the maintenance VPN, 2 close it, 3 restart. */
  type: number;
  options: string[];
  created: string;
  retrieved: boolean;
}

export interface TerminalEvent {
  id: number;
  terminalId: string;
  timestamp: string;
  action: string;
  /** Absent: the terminal did it. */
  user?: { firstName: string; lastName: string };
  /** Absent: it worked. */
  failed?: boolean;
}

export function hashPin(pin: string, salt = randomBytes(16).toString('hex')): string {
  return `${salt}.${scryptSync(pin, salt, 32).toString('hex')}`;
}

/** Tries a terminal's PIN, at the terminal itself or for somebody who looks after it. After three wrong ones in a row, each further try has to wait longer. */
export function checkPin(store: Store, terminalId: string, pin: string, asker?: Asker): boolean {
  const terminals = store.records<Terminal>('terminals');
  const terminal = found(terminals.get(terminalId));
  if (Date.now() < terminal.nextPinAttempt) return false;
  const [salt] = terminal.pin?.split('.') ?? [];
  const isRight = !!terminal.pin && timingSafeEqual(Buffer.from(terminal.pin), Buffer.from(hashPin(pin, salt)));
  const wrongPins = isRight ? 0 : terminal.wrongPins + 1;
  const wait = wrongPins < 3 ? 0 : 10_000 * 2 ** Math.min(wrongPins - 3, 6);
  terminals.put({ ...terminal, wrongPins, nextPinAttempt: Date.now() + wait });
  if (!isRight) noteEvent(store, terminalId, 'WrongPinAttempt', asker);
  return isRight;
}

export function noteEvent(store: Store, terminalId: string, action: string, by?: Asker): void {
  const events = store.records<TerminalEvent>('terminal events');
  const [firstName = '', ...rest] = by?.name.split(' ') ?? [];
  const user = by && { firstName, lastName: rest.join(' ') };
  events.put({ id: events.nextId(), terminalId, timestamp: new Date().toISOString(), action, user });
}
