import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { GroupRecord } from '../../app/model/mappers/records/group.record';
import { personWhoAsks } from '../people/people';
import { found } from '../store/refusal';
import { fields, type Numbered, numbered } from '../store/schema';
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
  const mySettings = (request: FastifyRequest) => ({ ...defaultSettings, ...settings.get(request.asker.id)?.settings });

  core.get('/user/me/picturePath', (request) => ({ picturePath: me(request).picturePath }));
  core.get('/user/me/timeout', async (request) => me(request).timeOut);
  core.get('/user/me/inactivity-timeout', async (request) => me(request).rootGridRedirectTimeOut);
  core.get('/user/me/acousticFeedback', async (request) => me(request).acousticFeedback);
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
    settings.put({ id: request.asker.id, settings: { ...mySettings(request), ...request.body.settings } });
  });

  const favorites = store.records<Favorite>('favorites');
  const answer = ({ id, name, gridId }: Favorite) => ({ id, name, gridId });
  const myFavorite = (request: FastifyRequest<Numbered>) => {
    const favorite = found(favorites.get(request.params.id));
    return found(favorite.owner === request.asker.id ? favorite : undefined);
  };
  core.get('/favorites', ({ asker }) => favorites.where('owner', asker.id).map(answer));
  core.post<{ Body: Favorite }>('/favorites', { schema: { body: fields({ gridId: 'integer', name: 'string' }) } }, ({ body, asker }) =>
    answer(favorites.put({ id: favorites.nextId(), name: body.name, gridId: body.gridId, owner: asker.id })),
  );
  core.patch<Numbered & { Body: { name: string } }>(
    '/favorites/:id',
    { schema: { ...numbered, body: fields({ name: 'string' }) } },
    async (request) => {
      favorites.put({ ...myFavorite(request), name: request.body.name });
    },
  );
  core.delete<Numbered>('/favorites/:id', { schema: numbered }, async (request) => {
    favorites.remove(myFavorite(request).id);
  });
}
