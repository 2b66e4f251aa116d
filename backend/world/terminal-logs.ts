/*
 * Seeds past monitoring records and events for the one terminal of the kiosk window. All times are
 * counted back from now; the sizes vary by arithmetic on the hour, so they look uneven but repeat.
 */
import { type TerminalEvent, terminalViewer } from '../people/terminal';
import type { Store } from '../store/store';

const hoursAgo = (hours: number) => new Date(Date.now() - hours * 60 * 60 * 1000).toISOString();

/** The last three weeks of the kiosk window's terminal. Once it failed, and staff looked after it now and then. */
export function fillTerminalLogs(store: Store): void {
  const terminalId = terminalViewer.id;
  const monitorings = store.records<{ id: number; terminalId: string }>('monitorings');
  const events = store.records<TerminalEvent>('terminal events');
  const note = (hours: number, event: Partial<TerminalEvent> & { action: string }) =>
    events.put({ id: events.nextId(), terminalId, timestamp: hoursAgo(hours), ...event });

  // Runs from 504 down to 6 in steps of 6, which makes 84 records.
  for (let hours = 21 * 24; hours > 0; hours -= 6) {
    const monitoring = {
      id: monitorings.nextId(),
      terminalId,
      timestamp: hoursAgo(hours),
      startedAt: hoursAgo(Math.ceil(hours / 168) * 168), // anew each week
      lastRequest: hoursAgo(hours + 0.1),
      memoryUsed: 180_000_000 + ((hours * 7919) % 120) * 1_000_000,
      requestTotalSinceLastMonitoring: (hours * 104_729) % 300,
    };
    monitorings.put(monitoring);
    // The step must keep hitting 60, or no failure is noted. For other hours the spread of false
    // adds nothing.
    note(hours, { action: 'MonitoringDataSend', ...(hours === 60 && { failed: true }) });
  }
  const user = { firstName: 'Karim', lastName: 'Yilmaz' };
  // Stored after the loop, so their ids are higher than those of more recent events; sort by
  // timestamp, not by id.
  for (const [hours, action] of [
    [100, 'AccessRevoked'],
    [99, 'AccessGranted'],
    [98, 'InformationChanged'],
    [30, 'PinChanged'],
  ] as const)
    note(hours, { action, user });
}
