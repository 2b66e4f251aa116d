/*
 * Lets the making of each certificate fail and checks that the stream still ends with an answer
 * and that one message names all who go without.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import type { CertificationTemplate } from '../../../model/templates/certification-template';
import type { TaskResult } from '../../../model/tasks/task-result';
import { userDetails } from '../../../model/users/user-details';
import { fakeServices } from '../../../testing/core-service';
import { ToastService } from '../../dialogs/toast/toast.service';
import { CertificationService } from './certification.service';

it('makes all certificates that can be made, and names who goes without', async () => {
  const error = vi.fn();
  const services = fakeServices([{ provide: ToastService, useValue: { error } }]);
  const people = ['Erika', 'Tom'].map((firstName) => userDetails({ id: firstName, firstName, lastName: 'Muster' }));
  // Nobody among the people has the id 'gone', so no certificate is tried for it and no request is
  // sent.
  const logs = ['Erika', 'gone', 'Tom'].map((participantId) => ({ participantId, panelId: 1, startedAt: new Date() }) as TaskResult);
  const template = { name: 'Urkunde', fileGuid: 'a' } as CertificationTemplate;
  const made = firstValueFrom(TestBed.inject(CertificationService).createCertifications(logs, people, new Map(), template));
  // The template is fetched anew for each certificate, and the second request goes out only when
  // the first has failed. That is why `expectOne` finds exactly one each time.
  services.expectOne('http://core/files/documents/a').flush(null, { status: 500, statusText: 'Error' });
  services.expectOne('http://core/files/documents/a').flush(null, { status: 500, statusText: 'Error' });
  expect(await made).toBe(false);
  // The second argument is the message's text. Participants who no longer exist come first, as
  // they are known before the first request; the others follow in the order of the protocols.
  expect(error.mock.calls[0]?.[1]).toContain(': Teilnehmer, die es nicht mehr gibt, Erika Muster, Tom Muster');
});
