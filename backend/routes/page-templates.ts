/*
 * Keeps single pages as templates and inserts them into panels. A template is made from a page of
 * a panel that its creator may read, and holds that page itself. Shared templates can be read by
 * everybody, but only the creator and managers may change them. Inserting follows the same reading
 * rule and then renumbers the panel's pages.
 */
import type { FastifyInstance } from 'fastify';
import type { ContentDescriptorRecord } from '../../app/model/mappers/records/content-descriptor.record';
import type { MetaRecord } from '../../app/model/mappers/records/meta.record';
import type { PageTemplateAnswer } from '../../app/model/mappers/records/template.record';
import { Boards } from '../boards/boards';
import { createdBy } from '../boards/history';
import { type Asker, isManager } from '../people/access';
import { Rights } from '../people/rights';
import { recordRoutes } from '../store/record-routes';
import { found } from '../store/refusal';
import { type Numbered, fields } from '../store/schema';
import type { Services } from '../server';

/**
 * Because `page` is part of the record, inserting needs no look at the panel it came from.
 */
interface PageTemplate {
  id: number;
  name: string;
  isShared: boolean;
  page: ContentDescriptorRecord;
  meta: MetaRecord;
}

/** Pages that people keep to insert them again. */
export function pageTemplateRoutes(core: FastifyInstance, { store }: Services): void {
  const boards = new Boards(store);
  const templates = store.records<PageTemplate>('page templates');
  const isCreator = ({ meta }: PageTemplate, { id }: { id: string }) => meta.createInformation.creatorId === id;

  // Used by the record routes and again when inserting, so both show a person the same templates.
  const mayRead = (template: PageTemplate, asker: Asker) => template.isShared || isCreator(template, asker) || isManager(asker);

  recordRoutes(core, '/templates/pages', templates, {
    // The page's content isn't sent along; the id of its layout content serves for both
    // references.
    answer: ({ id, name, isShared, page, meta }): PageTemplateAnswer => ({
      data: { id, name, isShared, contentReferenceId: page.layoutContent.id, contentId: page.layoutContent.id },
      meta,
    }),
    mayRead,
    mayChange: (template, asker) => isCreator(template, asker) || isManager(asker),
  })
    .list()
    .create(
      { index: 'integer', panelId: 'integer', isShared: 'boolean', name: 'string' },
      ({ index, panelId, isShared, name }: { index: number; panelId: number; isShared: boolean; name: string }, asker) => {
        // The right to the panel is demanded before any of its pages is touched.
        new Rights(store, asker).demand('Read', found(boards.panels.get(panelId)));
        // `index` counts from 0. An index without a page gives `undefined` and is refused, so no
        // template is stored without a page.
        const page = found(boards.pages.get(panelId)?.pages[index]);
        return { name, isShared, page, meta: createdBy(asker) };
      },
    )
    .change('PATCH', { name: 'string?', isShared: 'boolean?' })
    .remove();

  core.patch<Numbered & { Params: { templateId: number }; Querystring: { positionIndex: number } }>(
    '/panels/:id/pagecontents/template/:templateId',
    { schema: { params: fields({ id: 'integer', templateId: 'integer' }), querystring: fields({ positionIndex: 'integer' }) } },
    async ({ params, query, asker }) => {
      const template = templates.get(params.templateId);
      // A template that the asker may not read is answered like one that doesn't exist.
      const { page } = found(template && mayRead(template, asker) ? template : undefined);
      // A new array, so `splice` leaves the stored one alone. A panel without pages starts with an
      // empty list.
      const pages = [...(boards.pages.get(params.id)?.pages ?? [])];
      // Position 1 in [A, B] gives [A, T, B]; a position beyond the end appends. `order` below is
      // then written anew as 1, 2, 3.
      pages.splice(query.positionIndex, 0, page);
      store.transaction(() => {
        // The panel may have had no pages until now. The flag and the pages change in one
        // transaction, so that they agree.
        boards.changePanel(params.id, asker, { hasPageContent: true });
        boards.pages.put({ id: params.id, pages: pages.map((each, index) => ({ ...each, order: index + 1 })) });
      });
    },
  );
}
