/*
 * Lets single requests fail while people are saved through the app's own services against a test
 * backend, and checks what is in the store afterwards. The first two tests go through the requests
 * one by one with saveWithOneFailure, which saves, meets the failure and saves again. The third
 * lets one write fail in a run over thirty participants and then repeats the run for that one. The
 * tests share one backend and its store, so each has to use its own names or reset what it
 * changes, and the third needs template 90 from the first.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { servicesOf } from '../testing/app-services';
import { createEnvironmentInjector } from '@angular/core';
import { lastValueFrom } from 'rxjs';
import { CoreHttpService } from '../../app/core/platform/http/core-http.service';
import { UserKind } from '../../app/core/resources/people/user-kind';
import { AccessibilityService } from '../../app/core/session/accessibility/accessibility.service';
import { type UserDetails, userDetails } from '../../app/model/users/user-details';
import { ToastService } from '../../app/core/dialogs/toast/toast.service';
import { TemplateRuns } from '../../app/users/template-runs';
import { PersonSaving, type WantedPerson } from '../../app/users/person-saving';
import { logIn } from '../testing/person';
import { startTestBackend } from '../testing/test-backend';
import { personId, roles } from '../world/people';
import { BoardFiller, maker, speaks } from '../world/tiles';
import { Boards, newGrid } from '../boards/boards';
import { accessibilityConfigs } from './accessibility';
import { newPerson, type Person } from './people';

const backend = await startTestBackend();
const karim = await logIn(backend, 'Karim Yilmaz');
afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

const people = () => backend.store.records<Person>('people');

/** Saves until it works; the request with this number (from 1) fails once, or only its answer gets lost. Gives how many were sent. */
async function saveWithOneFailure(
  person: UserDetails,
  wanted: WantedPerson,
  kind: UserKind,
  failing: number,
  isLost = false,
): Promise<number> {
  const services = await servicesOf(backend, karim);
  // The real one listens to the screen.
  const updateConfigByUserId = (id: string, config: object) =>
    services.get(CoreHttpService).putData(`admin/users/${id}/accessibility-config`, config);
  const accessibility = { provide: AccessibilityService, useValue: { updateConfigByUserId } };
  // The child injector makes a new PersonSaving for each call, so no progress of an earlier round
  // is carried over. It puts the replacement before the real AccessibilityService and takes
  // everything else from the parent.
  const saving = createEnvironmentInjector([PersonSaving, accessibility], services).get(PersonSaving);
  saving.begin(person, kind);
  let sent = 0;
  // The password last entered, and the last one that a request took to the backend. Both stay
  // undefined when no password is wanted.
  let [typed, stored]: (string | undefined)[] = [];
  // Has to be taken before the spy is set, or the replacement would call itself without end.
  const send = globalThis.fetch;
  vi.spyOn(globalThis, 'fetch').mockImplementation((...request) => {
    sent++;
    // Answered without reaching the backend, so a password in this request must not count as
    // stored.
    if (sent === failing && !isLost) return Promise.resolve(new Response('{}', { status: 500 }));
    // A request without a password leaves the last one in place.
    stored = /"password":"([^"]+)/.exec(String(request[1]?.body))?.[1] ?? stored;
    // The backend has done its work before the caller sees a TypeError, which is what fetch gives
    // when the connection breaks.
    return sent === failing ? send(...request).then(() => Promise.reject(new TypeError())) : send(...request);
  });
  const results: unknown[] = [];
  // The first attempt meets the failure, the second has to succeed. When fewer requests are sent
  // than the failing number, the first one already gives a result and ends the loop.
  for (let attempt = 1; attempt <= 2 && !results.length; attempt++) {
    // Each attempt has its own password, geheim-123-1 and then geheim-123-2, so that the check at
    // the end can tell which one the backend got last.
    if (wanted.password && !saving.isStored()) typed = `${wanted.password}-${attempt}`; // the form asks for it until then
    // A failed save completes without a value; without the default, lastValueFrom would reject and
    // end the test.
    const result = await lastValueFrom(saving.save({ ...wanted, password: typed }, kind), { defaultValue: undefined });
    // Going without a result is accepted just in the first attempt, and nothing may be sent after
    // the failure: if request 3 fails, 3 were sent so far.
    if (result) results.push(result);
    else expect([attempt, failing]).toEqual([1, sent]);
  }
  expect(results).toHaveLength(1);
  expect(stored).toBe(typed);
  vi.restoreAllMocks();
  return sent;
}

it.each([false, true])('whichever request fails, saving again makes a new participant once (its answer lost: %s)', async (isLost) => {
  const boards = new Boards(backend.store);
  const templates = backend.store.records<{ id: number; gridId: number; name: string }>('student templates');
  const board = boards.grids.put(newGrid(boards.grids.nextId(), 1, 1, maker));
  const [hello = 0] = new BoardFiller(backend.store).fill(board.id, [speaks('Hallo', 'droplet')]);
  boards.panels.change(hello, { navigationGridId: board.id }); // in a circle
  templates.put({ id: 90, gridId: board.id, name: 'Start' });
  const picture = new File(['<svg xmlns="http://www.w3.org/2000/svg"/>'], 'a.svg', { type: 'image/svg+xml' });
  // How many requests there are is not known beforehand, so each round tells it anew. If 5 are
  // sent while the sixth was to fail, total becomes 5 and the loop ends.
  let total = 1;
  for (let failing = 1; failing <= total; failing++) {
    // Both runs of this test write to the same store, so the name needs the failing number and the
    // kind of failure to be unique.
    const username = `neu-${failing}-${isLost}`;
    const user = userDetails({ username, firstName: 'Neu', lastName: 'Hier', enabled: true, groups: [{ id: 'group-garden' }] });
    const wanted = { user, picture, password: 'geheim-123', templateId: 90 };
    total = await saveWithOneFailure(userDetails(), wanted, UserKind.Student, failing, isLost);
    const stored = people().where('username', username);
    // Exactly one entry: the second attempt has to go on with the participant of the first, even
    // when the answer to creating him was lost.
    expect(stored).toEqual([expect.objectContaining({ studentTemplateId: 90, groups: [expect.objectContaining({ id: 'group-garden' })] })]);
    // The tile lies once on the participant's home board and its link leads to that same board, as
    // it does in the template. A board filled twice would leave something in others.
    const [hello, ...others] = boards.panels.where('parentGridId', stored[0]!.rootGridId);
    expect([hello?.name, hello?.navigationGridId, others]).toEqual(['Hallo', stored[0]!.rootGridId, []]);
    expect(stored[0]!.picturePath).toBeTruthy();
  }
  // Makes sure that the loop went beyond the first request.
  expect(total).toBeGreaterThan(1);
});

it('whichever request fails, saving again completes the changes of a user, his roles last', async () => {
  const oskar = people().get(personId(4))!;
  const accessibility = { ...accessibilityConfigs(backend.store).of(oskar.id), activationWord: 'Leo' };
  let total = 1;
  for (let failing = 1; failing <= total; failing++) {
    // Puts him back to his earlier name, roles and another group, so that each round has these
    // changes to make again.
    people().put({ ...oskar, groups: [{ id: 'group-cooks' }] });
    const user = {
      ...userDetails(people().get(oskar.id)),
      lastName: `${failing}`,
      groups: [{ id: 'group-management' }],
      roles: [roles.editor],
    };
    total = await saveWithOneFailure(userDetails(people().get(oskar.id)), { user, accessibility }, UserKind.User, failing);
    const { lastName, groups, roles: hasRoles } = people().get(oskar.id)!;
    expect([lastName, groups.map(({ id }) => id), hasRoles]).toEqual([`${failing}`, ['group-management'], [roles.editor]]);
  }
  expect(total).toBeGreaterThan(1);
  expect(accessibilityConfigs(backend.store).of(oskar.id)).toMatchObject({ activationWord: 'Leo' });
});

it('goes on with the other participants when one board of thirty fails, and names who was left out', async () => {
  const templates = backend.store.records<{ id: number }>('student templates');
  expect(templates.get(90)).toBeDefined();
  const boards = new Boards(backend.store);
  const own = boards.grids.put(newGrid(boards.grids.nextId(), 1, 1, maker));
  new BoardFiller(backend.store).fill(own.id, [speaks('Hallo', 'droplet')]);
  const everybody = Array.from({ length: 30 }, (_, index) => {
    // The two numberings differ by one: run-3 is tn4, and run-11 is tn12.
    const [id, username] = [`run-${index}`, `tn${index + 1}`];
    return people().put(newPerson({ id, username, kind: 'student', rootGridId: index === 3 ? own.id : 1 }));
  });
  const services = await servicesOf(backend, karim);
  const toasts: string[] = [];
  services.get(ToastService).toast$.subscribe((toast) => toasts.push(toast!.detail));
  const runs = services.get(TemplateRuns);
  const send = globalThis.fetch;
  vi.spyOn(globalThis, 'fetch').mockImplementation((request, init) => {
    const isTwelfth = init?.method === 'PUT' && String(request).endsWith('/run-11');
    return isTwelfth ? Promise.resolve(new Response('{}', { status: 500 })) : send(request, init);
  });
  // Gives the run a window that can take listeners; afterEach removes it again.
  vi.stubGlobal('window', new EventTarget());

  people().change('run-5', { lastName: 'Wolf' }); // by a colleague, since the list was read
  // The list still holds the details from before the colleague's change, and the run must not
  // write them back over the new name.
  await runs.apply(90, everybody.map(userDetails));
  expect(people().get('run-5')?.lastName).toBe('Wolf');
  // Reads the store at each call, so it also tells the state after the second run.
  const leftOut = () => everybody.filter(({ id }) => people().get(id)!.studentTemplateId !== 90).map(({ username }) => username);
  expect(leftOut()).toEqual(['tn4', 'tn12']);
  expect(toasts).toEqual([
    'Teilnehmer tn4 konnte nicht aktualisiert werden.\nTeilnehmer hat Elemente auf seiner Ebene!',
    'Die Vorlage konnte nicht zugewiesen werden: tn12.',
  ]);
  // The counters reach 30 although two were left out: they tell how many were dealt with, not how
  // many got the template.
  expect([runs.userTemplatesUpdated(), runs.amountUserTemplateUpdates(), runs.isUpdatingUsers()]).toEqual([30, 30, false]);

  // The second run brings the board that was made in the first one.
  const count = new Boards(backend.store).grids.all().length;
  // From here on the write for run-11 reaches the backend.
  vi.restoreAllMocks();
  await runs.apply(90, [userDetails(people().get('run-11'))]);
  expect(leftOut()).toEqual(['tn4']);
  // The same number of boards as before means that the second run made none.
  expect(new Boards(backend.store).grids.all()).toHaveLength(count);
});
