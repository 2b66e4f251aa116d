/*
 * Serves two sides of the same records: the administration, which manages terminals, and the
 * proxy, through which one terminal reports and fetches its work. A command is put by the
 * administration, listed by the proxy until it is marked as executed, and can be revoked only
 * before that. In return, the proxy's status route notes the last access, from which the
 * administration tells whether a terminal is running. PINs guard commands and maintenance, and
 * changes are noted as events.
 */
import type { FastifyInstance } from 'fastify';
import { DeviceCommandType } from '../../app/core/resources/administration/terminal-records';
import { pagedList } from '../store/paged-list';
import { recordRoutes } from '../store/record-routes';
import { found, Refusal } from '../store/refusal';
import { fields } from '../store/schema';
import type { Services } from '../server';
import type { Asker } from '../people/access';
import { rememberBoard } from '../people/private-boards';
import { checkPin, hashPin, noteEvent, type Terminal, type TerminalCommand, type TerminalEvent, terminalViewer } from '../people/terminal';
import { configRoutes } from './accessibility';

interface OfTerminal {
  Params: { id: string };
}
interface OfCommand {
  Params: { id: string; commandId: number };
}

/**
 * Splits one event log into two lists. An action that is not named here, such as
 * EnabledMaintainance, shows up among the device actions, so a new staff action has to be added.
 */
const notedByStaff = ['AccessRevoked', 'AccessGranted', 'InformationChanged', 'PinChanged', 'WrongPinAttempt'];

/** The administration service: terminals, their PINs, commands and logs. */
export function administrationRoutes(admin: FastifyInstance, services: Services): void {
  const { store } = services;
  const terminals = store.records<Terminal>('terminals');
  const commands = store.records<TerminalCommand>('terminal commands');
  const events = store.records<TerminalEvent>('terminal events');
  const refuseWrongPin = (id: string, pin: string, asker: Asker) => {
    if (!checkPin(store, id, pin, asker)) throw new Refusal(403, 'Die angegebene PIN ist falsch.');
  };

  admin.delete('/cache', async () => undefined);
  // The PIN's hash and the counters of wrong attempts stay here; the list only tells whether there
  // is a PIN.
  const answer = ({ pin, wrongPins: _, nextPinAttempt: _next, ...terminal }: Terminal) => ({
    ...terminal,
    hasPin: !!pin,
    probablyRunning: isRunning(terminal),
  });
  pagedList(admin, '/devices', () => terminals.all(), answer);

  const values = fields({
    name: 'string',
    description: 'string',
    location: 'string',
    rootGridId: 'integer',
    rootGridRedirectTimeOut: 'number',
  });
  admin.put<OfTerminal & { Body: Terminal }>('/devices/:id', { schema: { body: values } }, async ({ params, body, asker }) => {
    // The five fields are picked by name, so a PIN or accessAllowed in the body changes nothing.
    const { name, description, location, rootGridId, rootGridRedirectTimeOut } = body;
    const known = found(terminals.get(params.id));
    // The new record is put while the arguments are worked out, so rememberBoard gets the state
    // before and the state after.
    rememberBoard(store, known, terminals.put({ ...known, name, description, location, rootGridId, rootGridRedirectTimeOut }));
    noteEvent(store, params.id, 'InformationChanged', asker);
  });
  admin.put<OfTerminal & { Body: Terminal }>(
    '/devices/:id/access',
    { schema: { body: fields({ accessAllowed: 'boolean' }) } },
    async ({ params, body, asker }) => {
      // An unknown terminal has to stop here, before an event is noted for it.
      found(terminals.change(params.id, { accessAllowed: body.accessAllowed }));
      noteEvent(store, params.id, body.accessAllowed ? 'AccessGranted' : 'AccessRevoked', asker);
    },
  );

  admin.put<OfTerminal & { Body: { oldPin: string; newPin: string } }>(
    '/devices/:id/pin',
    { schema: { body: fields({ oldPin: 'string', newPin: 'string' }) } },
    async ({ params, body, asker }) => {
      // A terminal without a PIN gets its first one without an old one being asked for.
      if (found(terminals.get(params.id)).pin) refuseWrongPin(params.id, body.oldPin, asker);
      if (!body.newPin) throw new Refusal(400, 'Die neue PIN ist leer.');
      // Wrong attempts at the old PIN don't count against the new one, which can be tried at once.
      terminals.change(params.id, { pin: hashPin(body.newPin), wrongPins: 0, nextPinAttempt: 0 });
      noteEvent(store, params.id, 'PinChanged', asker);
    },
  );
  admin.post<OfTerminal & { Body: { pin: string } }>(
    '/devices/:id/check-pin',
    { schema: { body: fields({ pin: 'string' }) } },
    async ({ params, body, asker }) => checkPin(store, params.id, body.pin, asker),
  );

  configRoutes(admin, services, '/devices');

  admin.get<OfTerminal>('/devices/:id/admin-actions', ({ params }) =>
    events.where('terminalId', params.id).filter(({ action }) => notedByStaff.includes(action)),
  );
  // Events without a failed mark count as successful.
  admin.get<OfTerminal>('/devices/:id/device-actions', ({ params }) =>
    events
      .where('terminalId', params.id)
      .filter(({ action }) => !notedByStaff.includes(action))
      .map(({ failed, ...event }) => ({ ...event, wasSuccessfull: !failed })),
  );
  admin.get<OfTerminal>('/devices/:id/monitorings', ({ params }) =>
    store.records<{ id: number; terminalId: string }>('monitorings').where('terminalId', params.id),
  );

  admin.get<OfTerminal>('/devices/:id/commands', ({ params }) => commands.where('terminalId', params.id));
  const newCommand = fields({ commandType: 'integer', authenticationPin: 'string' });
  admin.post<OfTerminal & { Body: { commandType: number; options?: string[]; authenticationPin: string } }>(
    '/devices/:id/commands',
    { schema: { body: newCommand } },
    ({ params, body, asker }) => {
      // Comes before the command is stored, so a wrong PIN leaves nothing for the terminal to
      // fetch.
      refuseWrongPin(params.id, body.authenticationPin, asker);
      return commands.put({
        id: commands.nextId(),
        terminalId: params.id,
        type: body.commandType,
        options: body.options ?? [],
        created: new Date().toISOString(),
        retrieved: false,
      });
    },
  );
  // The path gives commandId as text; the schema makes it the integer by which commands are looked
  // up.
  const ofCommand = {
    params: { type: 'object', properties: { commandId: { type: 'integer' } } },
    body: fields({ authenticationPin: 'string' }),
  };
  admin.patch<OfCommand & { Body: { authenticationPin: string } }>(
    '/devices/:id/commands/:commandId/revoke',
    { schema: ofCommand },
    async ({ params, body, asker }) => {
      refuseWrongPin(params.id, body.authenticationPin, asker);
      const command = found(commands.get(params.commandId));
      // Once retrieved, a command may already have taken effect, so removing it would no longer
      // stop it.
      if (command.retrieved) throw new Refusal(409, 'Das Terminal hat den Befehl schon abgeholt.');
      commands.remove(command.id);
    },
  );
}

function isRunning({ lastAccessAt }: Pick<Terminal, 'lastAccessAt'>): boolean {
  // Accessed at 10:00:00, a terminal counts as running until just before 10:01:00. One that never
  // asked does not.
  return !!lastAccessAt && Date.now() - Date.parse(lastAccessAt) < 60_000;
}

/** The terminal's local proxy, which the kiosk shell and the application inside it ask. */
export function proxyRoutes(proxy: FastifyInstance, { store }: Services): void {
  const terminals = store.records<Terminal>('terminals');
  const commands = store.records<TerminalCommand>('terminal commands');
  const { id: ownId } = terminalViewer;
  // Looked up anew on each call, so a change of access or maintenance shows in the next answer.
  const self = () => found(terminals.get(ownId));

  proxy.get('/status', () => {
    try {
      // Each status request moves the time on that isRunning reads, so the terminal must ask more
      // than once a minute to count as running.
      terminals.change(ownId, { lastAccessAt: new Date().toISOString() });
    } catch (error) {
      // A full disk is no reason to take the boards away.
      console.error('Der letzte Zugriff des Terminals wird nicht vermerkt:', error);
    }
    const { accessAllowed } = self();
    // A locked terminal gets an ordinary answer with hasToken false and a text, not a refusal.
    return { hasIdentification: true, hasToken: accessAllowed, error: accessAllowed ? undefined : 'Dieses Terminal ist gesperrt.' };
  });
  proxy.get('/commands', () =>
    commands
      .where('terminalId', ownId)
      .filter(({ retrieved }) => !retrieved)
      .map(({ id, type }) => ({ id, type })),
  );
  const allowMaintainance = (isAllowed: boolean) => {
    terminals.change(ownId, { isMaintainanceAllowed: isAllowed });
    noteEvent(store, ownId, isAllowed ? 'EnabledMaintainance' : 'DisabledMaintainance');
  };
  // The two maintenance commands take effect here, when the terminal reports them; others are only
  // marked. The mark takes the command off the proxy's list and keeps it from being revoked.
  recordRoutes(proxy, '/commands', commands).change('PUT /executed', {}, (_body, _asker, command) => {
    if (command?.type === DeviceCommandType.OpenMaintanance) allowMaintainance(true);
    if (command?.type === DeviceCommandType.CloseMaintanance) allowMaintainance(false);
    return { retrieved: true };
  });

  proxy.post<{ Body: { pin: string } }>('/admin/pin', { schema: { body: fields({ pin: 'string' }) } }, async ({ body }) =>
    checkPin(store, ownId, body.pin),
  );
  // Sent as ready JSON text, with its type set by hand because a plain string would go out as
  // text. A stored 0 gives "1970-01-01T00:00:00.000Z", a time long past.
  proxy.get('/admin/pin/next-time', async (_request, reply) =>
    reply.type('application/json').send(JSON.stringify(new Date(self().nextPinAttempt))),
  );
  proxy.get('/admin/maintainance', async () => self().isMaintainanceAllowed);
  proxy.put<{ Body: { isAllowed: boolean; pin: string } }>(
    '/admin/maintainance',
    { schema: { body: fields({ isAllowed: 'boolean', pin: 'string' }) } },
    async ({ body }) => {
      // The PIN is asked for both ways, to allow maintenance and to end it.
      if (!checkPin(store, ownId, body.pin)) throw new Refusal(403, 'Die angegebene PIN ist falsch.');
      allowMaintainance(body.isAllowed);
    },
  );
}
