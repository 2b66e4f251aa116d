/*
 * Reads and writes accessibility configs for people and for terminals with the same code.
 * accessibilityRoutes adds the route for one's own config and leaves the rest to configRoutes,
 * whose owners path decides the addresses and whether a write needs the check for people. Both
 * work on the configs kept in the shared store.
 */
import type { FastifyInstance } from 'fastify';
import type { AccessibilityConfigRequest } from '../../app/model/mappers/records/accessibility-config.record';
import { accessibilityConfigs } from '../people/accessibility';
import { entrustedPerson } from '../people/people';
import { fields } from '../store/schema';
import type { Services } from '../server';

interface OfOwner {
  Params: { id: string };
}

/** How people see, hear and steer the boards. */
export function accessibilityRoutes(core: FastifyInstance, services: Services): void {
  const configs = accessibilityConfigs(services.store);
  core.get('/user/me/accessibility-config', ({ asker }) => configs.of(asker.id));
  configRoutes(core, services, '/admin/users');
}

/** The same for terminals, which the administration service looks after. */
export function configRoutes(service: FastifyInstance, { store }: Services, owners: '/admin/users' | '/devices'): void {
  const configs = accessibilityConfigs(store);
  service.get(owners === '/devices' ? '/accessibility-config' : '/admin/accessibility-config', () => configs.of(''));
  service.get<OfOwner>(`${owners}/:id/accessibility-config`, ({ params }) => configs.of(params.id));
  const config = fields({
    isAvailable: 'boolean',
    disableTimeOut: 'integer',
    voiceOutput: 'object',
    voiceControl: 'object',
    gestureControl: 'object',
    accessibleNavigation: 'object',
  });
  service.put<OfOwner & { Body: AccessibilityConfigRequest }>(
    `${owners}/:id/accessibility-config`,
    { schema: { body: config } },
    ({ params, body, asker }) => {
      // Has to come before the write. Its result is not used, so it can stop the change just by
      // throwing. Terminals are no people and skip it.
      if (owners === '/admin/users') entrustedPerson(store, params.id, asker);
      return configs.set(params.id, body);
    },
  );
}
