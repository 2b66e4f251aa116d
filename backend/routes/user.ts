/*
 * Answers what the application asks about the person behind a request: picture, timeouts, modes,
 * speech voice, settings and favourites. Handlers start from `request.asker`, which a hook of the
 * enclosing scope has to set before they run. Settings are kept in one record per person and laid
 * over the defaults, while favourites go through the shared record routes with the asker as their
 * owner.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { GroupRecord } from '../../app/model/mappers/records/group.record';
import { personWhoAsks } from '../people/people';
import { recordRoutes } from '../store/record-routes';
import type { Services } from '../server';
import { systemVariable } from './system-variables';

type Settings = Record<string, boolean | string | number>;

/** A key that isn't delivered can't be changed later, so every known one has a value. */
const defaultSettings: Settings = {
  SkipTransitionAudio: false,
  StandardAudioOption: 'SelectFile',
  UseMediaPoolForFileSelection: false,
  Volume: 100,
  LearningManagementPanelSize: 2,
};

interface Favorite {
  id: number;
  name: string;
  gridId: number;
  owner: string;
}

/** What the application asks about whoever uses it, and their favourite boards. */
export function userRoutes(core: FastifyInstance, { store }: Services): void {
  const groups = store.records<GroupRecord>('groups');
  const settings = store.records<{ id: string; settings: Settings }>('settings');
  const me = (request: FastifyRequest) => personWhoAsks(store, request.asker);
  /** A person's own choice, else that of one of their groups, else the system's. */
  const choice = (
    own: boolean | null,
    ofGroup: (group: GroupRecord) => boolean | null | undefined,
    request: FastifyRequest,
    variable: string,
  ) =>
    own ??
    me(request)
      .groups.map(({ id }) => groups.get(id))
      .map((group) => group && ofGroup(group))
      .find((value) => value != null) ??
    systemVariable(store, variable);
  // Later spreads win: a stored `Volume` of 40 replaces 100, and whoever has stored nothing gets
  // the defaults alone.
  const mySettings = (request: FastifyRequest) => ({ ...defaultSettings, ...settings.get(request.asker.id)?.settings });

  core.get('/user/me/picturePath', (request) => ({ picturePath: me(request).picturePath }));
  core.get('/user/me/timeout', async (request) => me(request).timeOut);
  core.get('/user/me/inactivity-timeout', async (request) => me(request).rootGridRedirectTimeOut);
  core.get('/user/me/acousticFeedback', async (request) => me(request).acousticFeedback);
  // False is an answer too, as only null and undefined are passed over: with null of one's own and
  // groups that say undefined, false and true, the result is false.
  core.get('/user/me/jumpToActivePage', async (request) =>
    choice(me(request).jumpToActivePage, (group) => group.jumpToActivePage, request, 'jump-to-active-page'),
  );
  core.get('/user/me/dynamic-mode', async (request) =>
    choice(me(request).enableDynamicMode, (group) => group.dynamicViewMode, request, 'dynamic-Mode'),
  );
  core.get('/user/me/ttsSettings', (request) => {
    const { ttsVoice, ttsSpeed } = me(request);
    return { ttsVoice, ttsSpeed };
  });

  core.get('/user/me/settings', (request) => ({ settings: mySettings(request) }));
  core.patch<{ Body: { settings: Settings } }>('/user/me/settings', async (request) => {
    // The body need only hold what changes. Since the merged whole is stored, later changes to the
    // defaults don't reach keys that this record already holds.
    settings.put({ id: request.asker.id, settings: { ...mySettings(request), ...request.body.settings } });
  });

  recordRoutes(core, '/favorites', store.records<Favorite>('favorites'), {
    answer: ({ owner: _, ...favorite }) => favorite,
    // Decides PATCH and DELETE as well, since no `mayChange` is given: another person's favourite
    // counts as missing, not as forbidden.
    mayRead: ({ owner }, asker) => owner === asker.id,
  })
    .list()
    .create({ gridId: 'integer', name: 'string' }, ({ gridId, name }: Favorite, asker) => ({ gridId, name, owner: asker.id }))
    .change('PATCH', { name: 'string' })
    .remove();
}
