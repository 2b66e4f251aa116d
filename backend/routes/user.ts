import type { FastifyInstance, FastifyRequest } from 'fastify';
import { newPerson, type Person } from '../people';
import type { Services } from '../server';

type Settings = Record<string, boolean | string | number>;

/** A key that isn't delivered can't be changed later, so every known one has a value. */
const defaultSettings: Settings = {
  SkipTransitionAudio: false,
  StandardAudioOption: 'SelectFile',
  UseMediaPoolForFileSelection: false,
  Volume: 100,
  LearningManagementPanelSize: 2,
};

/** What the application asks about whoever uses it. */
export function userRoutes(core: FastifyInstance, { store }: Services): void {
  const people = store.records<Person>('people');
  const settings = store.records<{ id: string; settings: Settings }>('settings');
  const me = (request: FastifyRequest) => people.get(request.asker.id) ?? newPerson({ id: request.asker.id });
  const mySettings = (request: FastifyRequest) => ({ ...defaultSettings, ...settings.get(request.asker.id)?.settings });

  core.get('/user/me/picturePath', (request) => ({ picturePath: me(request).picturePath }));
  core.get('/user/me/timeout', async (request) => me(request).timeOut);
  core.get('/user/me/inactivity-timeout', async (request) => me(request).rootGridRedirectTimeOut);
  core.get('/user/me/acousticFeedback', async (request) => me(request).acousticFeedback);
  core.get('/user/me/ttsSettings', (request) => {
    const { ttsVoice, ttsSpeed } = me(request);
    return { ttsVoice, ttsSpeed };
  });

  core.get('/user/me/settings', (request) => ({ settings: mySettings(request) }));
  core.patch<{ Body: { settings: Settings } }>('/user/me/settings', async (request) => {
    settings.put({ id: request.asker.id, settings: { ...mySettings(request), ...request.body.settings } });
  });
}
