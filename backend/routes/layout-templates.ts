/*
 * Lets people store page layouts, list them, rename or share them, and remove them. All of it runs
 * through recordRoutes, with the owner kept in the record and cut from the answers.
 */
import type { FastifyInstance } from 'fastify';
import type { LayoutTemplateAnswer, LayoutTemplateRequest } from '../../app/model/mappers/records/template.record';
import { isManager } from '../people/access';
import { recordRoutes } from '../store/record-routes';
import type { Services } from '../server';

type StoredLayout = LayoutTemplateAnswer['data'] & { owner: string };

/** Divisions of a page that people keep for later; shared ones are for everybody. */
export function layoutTemplateRoutes(core: FastifyInstance, { store }: Services): void {
  const layout = { name: 'string', rowTemplate: 'string', columnTemplate: 'string', cells: 'array', isShared: 'boolean' } as const;
  // Managers may change the layouts of others, but reading gives them no such privilege. On
  // creation, cells are numbered from 1, and owner follows the body so that a request cannot set
  // it.
  recordRoutes(core, '/templates/layouts', store.records<StoredLayout>('layout templates'), {
    answer: ({ owner: _, ...data }): LayoutTemplateAnswer => ({ data }),
    mayRead: ({ isShared, owner }, asker) => isShared || owner === asker.id,
    mayChange: ({ owner }, asker) => owner === asker.id || isManager(asker),
  })
    .list()
    .create(layout, (body: LayoutTemplateRequest, asker) => ({
      ...body,
      cells: body.cells.map((cell, index) => ({ ...cell, id: index + 1 })),
      owner: asker.id,
    }))
    .change('PATCH', { name: 'string', isShared: 'boolean?' })
    .remove();
}
