import type { FastifyInstance } from 'fastify';
import type { PolicyActionValue } from '../../app/model/users/policy-tables';
import { Boards, type StoredPanel } from '../boards/boards';
import { refuseUnless, Rights } from '../people/rights';
import type { Services } from '../server';

/** Nothing is on it, and it leads nowhere. */
function isEmpty({ panelContentDescriptors, hasPageContent, ...panel }: StoredPanel): boolean {
  const ways = [panel.navigationGridId, panel.linkedPanelId, panel.calendarViewId, panel.panelAction];
  return !panelContentDescriptors.length && !hasPageContent && !ways.some(Boolean);
}

type Target = 'panel' | 'board' | 'surveyId' | 'calendarId';

/**
 * Which right a request needs on the panel, board, survey or calendar whose id its address holds; the first line that
 * fits decides, and where none fits the role is enough. What only a request's body names is checked by its route.
 */
const table: [methods: string, path: RegExp, action: PolicyActionValue, on: Target][] = [
  ['GET', /^(panels\/([a-z-]+\/)?|history\/panel\/):id\b/, 'Read', 'panel'],
  // Whoever may delete a panel may bring it back.
  ['*', /^(panels\/:id(\/restore)?|recycle-bin\/panel\/:id)$/, 'Delete', 'panel'],
  ['*', /^panels\/:id\/(position|parentgrid)$/, 'UpdatePosition', 'panel'],
  ['*', /^panels\/:id\/settings$/, 'UpdateSettings', 'panel'],
  ['*', /^panels\/:id\/pagecontents?\b/, 'UpdatePageContent', 'panel'],
  ['DELETE', /^panels\/:id\/(navigation-grid|calendar-view)$/, 'DeleteSubgrid', 'panel'],
  ['*', /^panels\/:id\/(navigation-grid|calendar-view)$/, 'CreateSubgrid', 'panel'],
  ['*', /^panels\/:id\b/, 'UpdatePanelContent', 'panel'],

  ['GET', /^(grids|statistics\/clicks(\/frequency)?)\/:id\b/, 'Read', 'board'],
  ['*', /^grids\/:id\b/, 'UpdateGridSettings', 'board'],

  ['DELETE', /^surveys\/:id$/, 'Delete', 'surveyId'],
  ['PUT', /^surveys\/:id\b/, 'Update', 'surveyId'],
  ['DELETE', /^survey-answers\/survey\/:id$/, 'Update', 'surveyId'],
  ['DELETE', /^calendars\/:id$/, 'Delete', 'calendarId'],
  ['PUT', /^calendars\/:id\b/, 'Update', 'calendarId'],
];

/** The one check of what rules allow, for every route of the core service. */
export function rightRoutes(core: FastifyInstance, { store }: Services): void {
  const { panels, deletedPanels } = new Boards(store);

  core.addHook('preHandler', async ({ method, routeOptions, params, asker }) => {
    const path = routeOptions.url?.replace(/^.*?\/core\//, '') ?? '';
    const name = method === 'HEAD' ? 'GET' : method;
    const line = table.find(([methods, pattern]) => (methods === '*' || methods === name) && pattern.test(path));
    if (!line) return;
    const [, , action, on] = line;
    const id = Number((params as { id: number }).id);
    const rights = new Rights(store, asker);
    if (on === 'board') rights.demandOnBoard(action, id);
    else if (on !== 'panel') refuseUnless(rights.mayOn(on, id, action), action);
    else {
      // One that isn't there is told by its route.
      const panel = panels.get(id) ?? deletedPanels.get(id);
      // Whoever has made an empty panel for nothing takes it away again.
      const isOwnTrial = action === 'Delete' && !!panel && isEmpty(panel) && panel.meta.createInformation.creatorId === asker.id;
      if (panel && !isOwnTrial) rights.demand(action, panel);
    }
  });
}
