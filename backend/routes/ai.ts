/*
 * Keeps the settings of an AI connection, reads the text of PDFs and makes multiple-choice tasks
 * from panels, all without asking a model. The settings are a single record in the store. A task
 * takes its picture and answers from the source panel and its neighbours, and is stored as a new
 * panel with one page. Whatever is not allowed or not found ends the request before anything is
 * written.
 */
import type { FastifyInstance } from 'fastify';
import { Boards, newPanel } from '../boards/boards';
import { storePages } from '../boards/contents';
import { defaultPanelSettings } from './system-variables';
import { Rights } from '../people/rights';
import { readSections } from '../media/pdf-sections';
import { Refusal, found } from '../store/refusal';
import { fields, type Numbered, numbered } from '../store/schema';
import type { Services } from '../server';
import { toPages, written } from '../world/pages';

/**
 * Where the new task goes: a board and the position on it, which need not be the board of the
 * source panel.
 */
interface Place {
  gridId: number;
  row: number;
  column: number;
}

interface Connection {
  provider: string;
  model: string;
  customEndpoint: string;
}

/** Made up: nobody is asked. */
const supportedModels: Record<string, string[]> = {
  Wortwerk: ['wortwerk-klein', 'wortwerk-gross'],
  Denkstube: ['denkstube-3', 'denkstube-3-bilder'],
  'Eigener Server': ['offen-7b', 'offen-70b'],
};

/** The AI service. Here no model thinks: what it makes follows from what lies on the boards. */
export function aiRoutes(ai: FastifyInstance, { store }: Services): void {
  const { grids, panels, pages } = new Boards(store);

  ai.get('/settings/available', () => ({ isConfigured: true }));

  /** Of the key nothing is kept but that there is one, and nobody is ever told it. */
  const connections = store.records<Connection & { id: number; hasKey: boolean }>('ai connection');
  ai.get('/settings/supported-models', async () => supportedModels);
  ai.get('/settings', async (_request, reply) => {
    const known = connections.get(1);
    // Nothing was saved yet, which is answered with 204 and no body instead of an error.
    if (!known) return reply.code(204).send();
    const { provider, model, customEndpoint } = known;
    return { provider, model, customEndpoint };
  });
  ai.put<{ Body: Connection & { apiKey?: string } }>(
    '/settings',
    { schema: { body: fields({ provider: 'string', model: 'string', customEndpoint: 'string', apiKey: 'string?' }) } },
    async ({ body: { provider, model, customEndpoint, apiKey } }) => {
      // An unknown provider has no list, so it is refused like an unknown model.
      if (!supportedModels[provider]?.includes(model)) throw new Refusal(400, 'Dieses Modell gibt es nicht.');
      const known = connections.get(1);
      const isOtherPlace = !!known && (known.provider !== provider || known.customEndpoint !== customEndpoint);
      // A key that was saved earlier stays with its provider and endpoint. Changing just the model
      // works without sending it again, and so does the first save, which then notes that there is
      // no key.
      if (!apiKey && isOtherPlace) throw new Refusal(400, 'Der Schlüssel gehört zu einem anderen Anbieter.');
      // Number 1 each time, so saving replaces the settings. A save without a key keeps the note
      // that there is one.
      connections.put({ id: 1, provider, model, customEndpoint, hasKey: !!apiKey || !!known?.hasKey });
    },
  );

  /** What is written on each page of a document; each piece of text counts as a section. */
  ai.post('/pdfs/analysis', async (request) => {
    const bytes = await (await request.file())?.toBuffer();
    // Reached when the request has no file in it.
    if (!bytes) throw new Refusal(400, 'Es wurde keine Datei gesendet.');
    return { pages: await readSections(bytes) };
  });

  /** A panel that asks what another one shows, with names of its neighbours as wrong answers. */
  ai.post<Numbered & { Body: Place }>(
    '/panels/:id/tasks',
    { schema: { ...numbered, body: fields({ gridId: 'integer', row: 'integer', column: 'integer' }) } },
    async ({ params, body, asker }) => {
      const source = found(panels.get(params.id));
      const { id: parentGridId } = found(grids.get(body.gridId));
      const rights = new Rights(store, asker);
      // Two separate rights: to read the panel that is asked about, and to create on the board
      // that gets the task.
      rights.demand('Read', source);
      rights.demandOnBoard('Create', parentGridId);
      // The first cell of the first content stands for the panel. If there is none, the task goes
      // without a picture.
      const face = source.panelContentDescriptors[0]?.layoutContent.cells[0]?.content;
      const pictureContent = face?.pictureContents[0];
      const neighbours = panels.where('parentGridId', source.parentGridId).map(({ name }) => name);
      // The panel's own name comes first, so cutting to three keeps the right answer. It is among
      // the neighbours as well, and the set removes such repeats: Apfel with Apfel, Birne, Birne,
      // Citrone and Dattel gives Apfel, Birne, Citrone.
      const names = [...new Set([source.name, ...neighbours])].filter((name) => name).slice(0, 3);
      // The answers are sorted by name after the cut, so the right one doesn't stay in front: for
      // Birne with Apfel and Citrone it is the second.
      const multipleChoiceContent = {
        textContent: written('Was ist das?', 'Top'),
        pictureContent,
        answers: names
          .sort((a, b) => a.localeCompare(b, 'de'))
          .map((name) => ({ correct: name === source.name, textContent: written(name, 'Center') })),
        hasMultipleCorrectAnswers: false,
        points: 1,
        thumbnailUrl: pictureContent?.file,
      };
      const panel = newPanel({ id: panels.nextId(), parentGridId, row: body.row, column: body.column }, asker);
      // Panel and page belong together: the panel says that it has page content, and its pages are
      // found under the same number. If storing one fails, the other must not remain.
      store.transaction(() => {
        const { panelContentDescriptors } = source;
        panels.put({
          ...panel,
          name: `Aufgabe: ${source.name}`,
          panelContentDescriptors,
          hasPageContent: true,
          settings: defaultPanelSettings(store),
        });
        pages.put({ id: panel.id, pages: storePages(store, toPages(store, [{ content: () => ({ multipleChoiceContent }) }])) });
      });
    },
  );
}
