import type { PanelLogRecord } from '../../app/model/mappers/records/panel-log.record';
import type { Backend } from '../../backend/server';

/** The protocols that a test has made; those of the example world are some days old. */
export function protocols(backend: Backend): PanelLogRecord[] {
  const anHourAgo = Date.now() - 60 * 60_000;
  return backend.store
    .records<PanelLogRecord>('panel logs')
    .all()
    .filter(({ startedAt }) => Date.parse(startedAt) > anHourAgo);
}
