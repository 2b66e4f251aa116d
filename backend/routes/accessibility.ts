import type { FastifyInstance } from 'fastify';
import type { AccessibilityConfigRecord, AccessibilityConfigRequest } from '../../app/model/mappers/records/accessibility-config.record';
import { fields } from '../schema';
import type { Services } from '../server';

/** For who is not stored yet, and until somebody changes it. */
const defaults: AccessibilityConfigRequest = {
  isAvailable: false,
  isAutoActivate: false,
  activationWord: 'Hallo Dadez',
  disableTimeOut: 60,
  voiceOutput: { ttsVoiceName: 'de-DE-ConradNeural', ttsVoiceSpeed: 1, readAdditionalInfo: true },
  voiceControl: { enabled: false },
  gestureControl: { enabled: false },
  accessibleNavigation: { enabled: false, wheelchairModeVisible: false },
};

/** How people see, hear and steer the boards. */
export function accessibilityRoutes(core: FastifyInstance, { store }: Services): void {
  const configs = store.records<{ id: string; number: number } & AccessibilityConfigRequest>('accessibility configs');
  const answer = (personId: string): AccessibilityConfigRecord => {
    const { id: _, number, ...config } = configs.get(personId) ?? { id: '', number: 0, ...defaults };
    return { ...config, id: number };
  };

  core.get('/user/me/accessibility-config', ({ asker }) => answer(asker.id));
  core.get('/admin/accessibility-config', () => answer(''));
  core.get<{ Params: { id: string } }>('/admin/users/:id/accessibility-config', ({ params }) => answer(params.id));
  const config = fields({ isAvailable: 'boolean', disableTimeOut: 'integer', voiceOutput: 'object', voiceControl: 'object', gestureControl: 'object', accessibleNavigation: 'object' });
  core.put<{ Params: { id: string }; Body: AccessibilityConfigRequest }>('/admin/users/:id/accessibility-config', { schema: { body: config } }, ({ params, body }) => {
    const number = configs.get(params.id)?.number ?? configs.nextId();
    configs.put({ ...defaults, ...body, id: params.id, number });
    return answer(params.id);
  });
}
