/*
 * Runs the app's own template service against a test backend while answers get lost. The first
 * attempt never arrives, the second is stored without the app hearing of it, and the third must
 * take over that template instead of adding another. Anna stores an equal one in between, which
 * has to stay hers.
 */
import { servicesOf } from '../testing/app-services'; // before all that belongs to the application
import { createEnvironmentInjector } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { afterEach, expect, it, vi } from 'vitest';
import { UserService } from '../../app/core/session/current-user/user.service';
import { PageTemplateService } from '../../app/editor/page-templates/page-template.service';
import type { StoredPanel } from '../boards/boards';
import { logIn } from '../testing/person';
import { startTestBackend } from '../testing/test-backend';
import { personId } from '../world/people';

const backend = await startTestBackend();
afterEach(() => vi.restoreAllMocks());

it("takes the place of one's own template whose answer got lost, never of a colleague's", async () => {
  const panelId = backend.store.records<StoredPanel>('panels').where('name', 'Hallo!')[0]!.id;
  const request = { index: 0, panelId, isShared: true, name: 'Gruß' };
  const services = await servicesOf(backend, await logIn(backend, 'Karim Yilmaz'));
  const user = { provide: UserService, useValue: { person: () => personId(2) } };
  const templates = createEnvironmentInjector([PageTemplateService, user], services).get(PageTemplateService);
  const anna = await logIn(backend, 'Anna Berg');
  // Kept before the first spy is set, so that the mock can pass requests on without calling
  // itself.
  const send = globalThis.fetch;
  // With `false` the request never reaches the backend; with `true` it is carried out there and
  // only the answer is missing.
  const loseAnswer = (isSent: boolean) =>
    vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, init) => {
      // Other requests get through, so only the creation itself fails.
      if (init?.method !== 'POST') return send(address, init);
      if (isSent) await send(address, init);
      // `fetch` rejects with a TypeError when the network fails.
      throw new TypeError();
    });
  const create = () => firstValueFrom(templates.createTemplate(request)).then(() => 'stored', () => 'failed'); // prettier-ignore

  loseAnswer(false);
  expect(await create()).toBe('failed');
  vi.restoreAllMocks();
  await anna.ask('POST', 'core/templates/pages', request); // meanwhile
  loseAnswer(true);
  expect(await create()).toBe('failed');
  vi.restoreAllMocks();
  expect(await create()).toBe('stored');
  const stored = await firstValueFrom(templates.getTemplates());
  // Karim appears once although two of his attempts reached the backend.
  expect(stored.map(({ creatorData }) => creatorData.creator.firstName)).toEqual(['Anna', 'Karim']);
});
