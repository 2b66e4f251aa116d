import { setImmediate, setTimeout } from 'node:timers/promises';
import type { FastifyInstance } from 'fastify';
import type { StorageStatisticsRecord } from '../../app/model/mappers/records/storage.record';
import { Boards } from '../boards/boards';
import { FileUsage, inSteps } from '../media/file-usage';
import { found } from '../store/refusal';
import { type Numbered, numbered } from '../store/schema';
import type { Services } from '../server';

/** Milliseconds for an answer while files are counted. */
const LONGEST_WAIT = 3000;

/** What the stored files take up, and their end. */
export function storageRoutes(core: FastifyInstance, { store }: Services): void {
  const { deletedPanels } = new Boards(store);
  const usage = new FileUsage(store);
  const statistics = store.records<StorageStatisticsRecord & { id: number }>('storage statistics');

  core.get('/storage-statistics', async () => {
    const { id: _, ...counted } = found(statistics.get(1));
    return counted;
  });
  core.post('/storage-statistics', async () => void statistics.put({ id: 1, ...(await inSteps(usage.statistics())) }));
  /** Kept, since it takes seconds in a large organisation; as the text that is sent, since that takes a while, too. */
  let known: Promise<string> | undefined;
  core.get<{ Querystring: { refresh?: string } }>('/files/usages', async ({ query }, reply) => {
    if (query.refresh === 'true') known = undefined;
    known ??= inSteps(usage.ofPanels()).then((usages) => JSON.stringify(usages));
    known.catch(() => (known = undefined));
    reply.type('application/json; charset=utf-8');
    // Whoever is told nothing asks again later.
    return Promise.race([known, setTimeout(LONGEST_WAIT, 'null', { ref: false })]);
  });

  const tidying = inBackground(core, () => usage.removeUnused());
  const emptying = inBackground(core, async () => {
    for (const id of deletedPanels.ids()) {
      const panel = deletedPanels.get(id);
      if (panel) usage.removePanel(panel);
      await setImmediate();
    }
    await usage.removeUnused();
  });
  core.delete<Numbered>('/recycle-bin/panel/:id', { schema: numbered }, async ({ params }) => {
    usage.removePanel(found(deletedPanels.get(params.id)));
    tidying.start();
  });
  core.delete('/recycle-bin', async () => emptying.start());
  core.get('/recycle-bin/status', async () => emptying.isRunning());
  core.delete('/files/unused', async () => {
    usage.doubtAll();
    tidying.start();
  });
  core.get('/files/unused/status', async () => tidying.isRunning());
}

/** Begins after the answer, and lets others be served meanwhile. The back end closes when it is done. */
function inBackground(core: FastifyInstance, work: () => Promise<void>) {
  let running: Promise<void> | undefined;
  core.addHook('onClose', () => running);
  return {
    isRunning: () => !!running,
    start: () => {
      running ??= setImmediate()
        .then(work)
        .catch(console.error)
        .finally(() => (running = undefined));
    },
  };
}
