/*
 * Delivers the H5P player and editor with their libraries, saves exercises, and records the runs
 * people make through them. An exercise is stored once and shown by the pages that name its id, so
 * changing it asks for the right to those pages. Runs are written through change() and read
 * through readable(), which both compare the run's person with the asker. State and result arrive
 * separately and are merged into the same run.
 */
import { randomUUID } from 'node:crypto';
import staticFiles from '@fastify/static';
import type { FastifyInstance } from 'fastify';
import type { H5pUserData } from '../../app/core/resources/tasks/h5p-play-model';
import type { H5pDraft, H5pSavedContent } from '../../app/core/resources/tasks/h5p-edit-model';
import { Boards } from '../boards/boards';
import type { Exercise } from '../exercises/exercise';
import {
  editModel,
  editorFolder,
  librariesFolder,
  libraryNames,
  playModel,
  refuseForeignLibraries,
  runtimeFolder,
} from '../exercises/exercises';
import { type Asker, isStaff } from '../people/access';
import { Rights } from '../people/rights';
import { Refusal, found } from '../store/refusal';
import { fields } from '../store/schema';
import type { Services } from '../server';

/** One way through an exercise, named by the application. */
interface Run {
  id: string;
  personId: string;
  state?: H5pUserData;
  result?: { contentId: string; score: number; maxScore: number };
}

/** The H5P service: plays exercises, and keeps how far people have come and what came out. */
export function exerciseRoutes(service: FastifyInstance, services: Services): void {
  const { store } = services;
  const exercises = store.records<Exercise>('exercises');
  const runs = store.records<Run>('exercise runs');
  const boards = new Boards(store);

  // The plugin adds its methods to the reply; with several registrations on one service they would
  // collide, hence decorateReply: false.
  service.register(staticFiles, { root: runtimeFolder, prefix: '/runtime/', decorateReply: false });
  service.register(staticFiles, { root: librariesFolder, prefix: '/libraries/', decorateReply: false });

  service.register(staticFiles, { root: editorFolder, prefix: '/editor/', decorateReply: false });
  service.get('/editor/ajax', async () => libraryNames());

  // The id 'new' opens the editor without an exercise; other ids must belong to a stored one.
  service.get<{ Params: { id: string } }>('/:id/edit', async ({ params: { id } }) =>
    editModel(id === 'new' ? undefined : found(exercises.get(id)), `${services.address}${service.prefix}`),
  );
  const draftFields = { schema: { body: fields({ library: 'string', params: 'object' }) } };
  // Creating and changing both end here, and the id decides whether a record is added or replaced.
  // The draft's params wrap the title and the actual settings, which are stored apart.
  const save = (id: string, { library, params }: H5pDraft): H5pSavedContent => {
    const { metadata, params: settings } = params as { metadata: { title: string }; params: object };
    // Comes before the write, so that a refused exercise leaves the stored one as it was.
    refuseForeignLibraries({ library, params: settings });
    exercises.put({ id, title: metadata.title, library, params: settings });
    // A library is named with its version, so 'Name 1.2' gives 'Name' here.
    return { contentId: id, metadata: { title: metadata.title, mainLibrary: library.split(' ')[0] } };
  };
  service.post<{ Body: H5pDraft }>('/', draftFields, async ({ body }) => save(randomUUID(), body));
  service.patch<{ Params: { id: string }; Body: H5pDraft }>('/:id', draftFields, async ({ params, body, asker }) => {
    const { id } = found(exercises.get(params.id));
    // It changes on every page that shows it.
    const rights = new Rights(store, asker);
    // Pages are searched as text. JSON.stringify() sets quotes around the id, so an id that merely
    // begins with the same characters doesn't match.
    for (const { id: panelId } of boards.pages.holding('pages', `"h5pContentId":${JSON.stringify(id)}`)) {
      const panel = boards.panels.get(panelId) ?? boards.deletedPanels.get(panelId);
      if (panel) rights.demand('UpdatePageContent', panel);
    }
    return save(id, body);
  });

  service.get<{ Params: { id: string } }>('/:id/play', async ({ params }) =>
    playModel(found(exercises.get(params.id)), `${services.address}${service.prefix}`),
  );

  /** Staff look at what others have answered; nobody answers for others. */
  const readable = (taskId: string, asker: Asker) => {
    // An unknown run gives undefined, which the routes below turn into an empty list or pass to
    // found().
    const run = runs.get(taskId);
    if (run && run.personId !== asker.id && !isStaff(asker)) throw new Refusal(403, 'Das ist die Übung von jemand anderem.');
    return run;
  };
  const change = (taskId: string, asker: Asker, changes: Partial<Run>) => {
    // The first write creates the run and makes the asker its owner; from then on nobody else can
    // write to it, staff included.
    const run = runs.get(taskId) ?? { id: taskId, personId: asker.id };
    if (run.personId !== asker.id) throw new Refusal(403, 'Das ist die Übung von jemand anderem.');
    // The changes hold either state or result, and the spread keeps the other.
    runs.put({ ...run, ...changes });
  };

  // One address for two things: states are read by run, and written by content.
  service.get<{ Params: { id: string } }>('/contentUserData/:id/data/service', async ({ params, asker }) => {
    const { state } = readable(params.id, asker) ?? {};
    return state ? [state] : [];
  });
  service.post<{ Body: H5pUserData & { taskId: string } }>(
    '/contentUserData/:id/data/service',
    { schema: { body: fields({ taskId: 'string', state: 'string' }) } },
    async ({ body, asker }) => change(body.taskId, asker, { state: body }),
  );

  const resultFields = fields({ taskId: 'string', h5pContentId: 'string', score: 'number', maxScore: 'number' });
  service.put<{ Body: { taskId: string; h5pContentId: string; score: number; maxScore: number } }>(
    '/finishedData',
    { schema: { body: resultFields } },
    async ({ body: { taskId, h5pContentId: contentId, score, maxScore }, asker }) =>
      change(taskId, asker, { result: { contentId, score, maxScore } }),
  );
  service.get<{ Params: { taskId: string } }>('/finishedData/:taskId', async ({ params: { taskId }, asker }) => ({
    ...found(readable(taskId, asker)?.result),
    taskId,
  }));
}

/** Copied pages get copies of their exercises. */
export function exerciseCopyRoutes(core: FastifyInstance, { store }: Services): void {
  const exercises = store.records<Exercise>('exercises');
  core.post<{ Params: { id: string } }>('/h5p-task/:id/clone', async ({ params }, reply) => {
    // The new id comes last to replace the one copied along. Later changes to either exercise
    // don't reach the other.
    const { id } = exercises.put({ ...found(exercises.get(params.id)), id: randomUUID() });
    return reply.code(201).header('location', `/core/h5p-task/${id}`).send();
  });
}
