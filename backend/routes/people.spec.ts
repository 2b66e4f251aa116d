/*
 * Checks the administration of people against a running test backend: refused input, roles,
 * groups, start boards and login cards. All tests share one backend and one administrator's login,
 * so whatever a test creates, renames or deletes stays for those after it. Their order therefore
 * matters: the refusals at the top rely on a user name that a later test changes. Most tests act
 * through requests and then look into the store for what the answers do not show.
 */
import { expect, it } from 'vitest';
import { LearningPaths } from '../learning/learning-paths';
import { cardOwner, issueCard } from '../people/login-cards';
import type { Person } from '../people/people';
import { logIn, redeem } from '../testing/person';
import { startTestBackend } from '../testing/test-backend';
import { personId } from '../world/people';

const [tom, mia] = [personId(101), personId(102)];

const backend = await startTestBackend();
const karim = await logIn(backend, 'Karim Yilmaz');

/**
 * Valid in itself, so that each refusal comes from the one field a case overrides. Tests that
 * really create somebody give a user name of their own.
 */
const newcomer = { username: 'eva', firstName: 'Eva', lastName: 'Wolf', password: 'geheim-123' };
const card = { id: mia, label: 'Mia', password: '', generateRandomPassword: true };

// Each row breaks one rule: 'kurz1' has 5 of the 8 characters needed, the next password contains
// the user name, and 'lang-genug' has no digit. Of the two cards the first is fine and only the
// second is refused, which shows that a list is taken as a whole or not at all.
it.each([
  ['a new person', 'POST', 'students', { ...newcomer, password: 'kurz1' }, 400, 'Mindestens 8 Zeichen'],
  ['a new password', 'PUT', `users/${tom}/password`, { password: 'tom-krause-1' }, 400, 'Benutzernamen'],
  ['one of several cards', 'POST', 'students/card', [card, { ...card, id: tom, generateRandomPassword: false }], 400, 'tom-krause'],
  ['a login code', 'POST', `users/${personId(4)}/qr-login`, { password: 'lang-genug' }, 400, '1 Zahl'],
  ['a group that is gone', 'POST', `students/${tom}/groups`, ['gone'], 404, 'gibt es nicht mehr'],
  ['a newcomer for a group that is gone', 'POST', 'students', { ...newcomer, groups: ['gone'] }, 404, 'gibt es nicht mehr'],
])('refuses %s and changes nothing', async (_, method, path, body, status, reason) => {
  const people = backend.store.records<Person>('people');
  const before = people.all();
  const answer = await karim.ask(method, `core/admin/${path}`, body);
  expect(answer).toMatchObject({ status, body: { ApiResponse: { errorMessage: expect.stringContaining(reason) } } });
  // The status alone would not show a change made before the refusal, so all people are compared.
  expect(people.all()).toEqual(before);
});

it('gives participants no role of staff, whoever asks for it', async () => {
  const miriam = await logIn(backend, 'Miriam Sommer');
  // The id is looked up because the two requests below name a role differently: creating takes its
  // name after a slash, the roles route takes ids. Both ways have to be closed.
  const [coordinator] = ((await miriam.ask('GET', 'core/admin/roles')).body as { id: string; name: string }[]).filter(
    ({ name }) => name === 'Koordinator',
  );
  const { body } = await miriam.ask('POST', 'core/admin/students', { ...newcomer, username: 'kim', roles: ['/Koordinator'] });
  await miriam.ask('POST', `core/admin/students/${(body as Person).id}/roles`, [coordinator!.id]);
  // Asks the store and not the answers, since the requests need not fail as long as no role
  // sticks.
  expect(backend.store.records<Person>('people').get((body as Person).id)?.roles).toEqual([]);
});

it('lets whoever is made coordinator of a new group begin on its board, and fill it', async () => {
  const size = { rows: 2, columns: 3, isRoot: true };
  const { body: board } = (await karim.ask('POST', 'core/grids', size)) as { body: { data: { id: number } } };
  await karim.ask('POST', 'core/admin/groups', { name: 'Haus am See', rootGridId: board.data.id });
  const groups = (await karim.ask('GET', 'core/admin/groups')).body as { id: string; name: string }[];
  const own = groups.filter(({ name }) => name === 'Haus am See').map(({ id }) => id);
  // With rootGridId 0 she gets no board of her own, so the one she begins on below can only come
  // from the group.
  await karim.ask('POST', 'core/admin/users', {
    ...newcomer,
    username: 'ina',
    firstName: 'Ina',
    rootGridId: 0,
    roles: ['/Koordinator'],
    groups: own,
  });

  const ina = await logIn(backend, 'Ina Wolf');
  expect((await ina.ask('GET', 'core/grids/root')).body).toBe(board.data.id);
  const boards = (await ina.ask('GET', 'core/panels/names')).body as { name: string; navigationGridId?: number }[];
  expect(boards.find(({ name }) => name === 'Haus am See')?.navigationGridId).toBe(board.data.id); // others can start there, too
  // The middle part of the access token is its payload, JSON in base64url. Reading it shows the
  // roles that the client gets to see.
  const { roles } = JSON.parse(Buffer.from(ina.tokens.access_token.split('.')[1]!, 'base64url').toString());
  // Only the first role was given to her; the second, which lets her fill the board, comes along
  // with it.
  expect(roles).toEqual(['Koordinator', 'Bearbeiter']);
});

it('has whoever looks after a group look after its new members, and after nobody who is gone', async () => {
  // A function, so that each check reads the person anew and not as she was before the requests.
  const miriam = () => backend.store.records<Person>('people').get(personId(5))!;
  const [groupId = ''] = miriam().assignedGroupIds;
  const { body } = await karim.ask('POST', 'core/admin/students', { ...newcomer, username: 'lea', groups: [groupId] });
  const jonas = personId(104);
  // One participant is created in the group and the other joins it later; both ways must reach
  // whoever looks after it.
  await karim.ask('POST', `core/admin/students/${jonas}/groups`, [groupId]);
  const lea = (body as Person).id;
  expect(miriam().assignedStudentIds).toEqual(expect.arrayContaining([lea, jonas]));
  // Person and group are removed one after the other, and the ids of both have to vanish from the
  // record of whoever looked after them.
  await karim.ask('DELETE', `core/admin/users/${lea}/remove`);
  await karim.ask('DELETE', `core/admin/student-groups/${groupId}`);
  expect(miriam().assignedStudentIds).not.toContain(lea);
  expect(miriam().assignedGroupIds).not.toContain(groupId);
});

it('keeps the board of a participant who is gone under his name, and none of his learning paths on the boards of others', async () => {
  const { body: board } = (await karim.ask('POST', 'core/grids', { rows: 2, columns: 3 })) as { body: { data: { id: number } } };
  const sent = { ...newcomer, username: 'udo', firstName: 'Udo', rootGridId: board.data.id };
  const { id } = (await karim.ask('POST', 'core/admin/students', sent)).body as Person;
  const { allocations } = new LearningPaths(backend.store);
  // Taken before the path is allocated, so that equality at the end means that exactly this
  // allocation is gone again.
  const before = allocations.all();
  const path = { gridId: 1, row: 7, column: 0, studentGuid: id, learningPathId: 1 };
  expect((await karim.ask('POST', 'core/learningpath/learning-path-allocation', path)).status).toBe(200);
  // Whose start board stays has left none.
  await karim.ask('PUT', `core/admin/students/${id}`, { ...sent, firstName: 'Udo Jan' });
  // The change above sends the same rootGridId again, which must not count as leaving the board.
  expect(backend.store.records('left boards').get(board.data.id)).toBeUndefined();

  await karim.ask('DELETE', `core/admin/users/${id}/remove`);
  const boards = (await karim.ask('GET', 'core/panels/names')).body as { name: string; navigationGridId?: number }[];
  // The name is the one he had last, not the one he was created with.
  expect(boards.find(({ navigationGridId }) => navigationGridId === board.data.id)?.name).toBe('Udo Jan Wolf');
  expect(allocations.all()).toEqual(before);
});

it('answers about all participants of a large house at once', async () => {
  // The same id 1500 times is enough, because it is the length of the query that is tested here
  // and not what it finds.
  const users = Array.from({ length: 1500 }, () => `users=${tom}`).join('&');
  expect((await karim.ask('GET', `core/panel-logs?${users}`)).status).toBe(200);
});

it('lets a participant log in with his printed card also after his user name was corrected', () => {
  const people = backend.store.records<Person>('people');
  // Behind the # the card carries four parts separated by dots, in this order. The defaults only
  // satisfy the compiler.
  const [userGuid = '', username = '', iv = '', key = ''] = issueCard(backend, people.get(tom)!).split('#')[1]!.split('.');
  // Happens after the card was issued, so the card still holds the old user name, yet its owner
  // must be found under the new one.
  people.change(tom, { username: 'tom-kraus' });
  expect(cardOwner(backend.store, { userGuid, username, iv, key })?.username).toBe('tom-kraus');
  // One character is dropped and another added: the key keeps its length but is wrong, so the
  // refusal is not due to its form.
  expect(cardOwner(backend.store, { userGuid, username, iv, key: `${key.slice(1)}x` })).toBeUndefined();
});

it('ends what a login card has opened together with the card, and no other login', async () => {
  const people = backend.store.records<Person>('people');
  // Issues a new card each time and logs in with it, so a second call also replaces the card of
  // the first.
  const useCard = async () => {
    const [userGuid, username, iv, key] = issueCard(backend, people.get(mia)!).split('#')[1]!.split('.');
    const answer = await karim.ask('POST', 'core/login', { userGuid, username, iv, key });
    return (answer.body as { refreshToken: string }).refreshToken;
  };
  const goOn = (refresh_token: string) => redeem(backend, { grant_type: 'refresh_token', refresh_token });
  // A login with the password, made before any card. It must outlast both the replacing and the
  // deleting of cards.
  const byPage = (await logIn(backend, 'Mia Wolf')).tokens.refresh_token;
  const lost = await useCard();
  // Shows that the login works up to here, so that the refusal below can be put down to the new
  // card.
  await goOn(lost);
  const replacing = await useCard();
  await expect(goOn(lost)).rejects.toThrow('invalid_grant');
  await goOn(replacing);
  // Deletes the card without issuing another, the second way in which its logins have to end.
  await karim.ask('DELETE', `core/admin/users/${mia}/qr-login`);
  await expect(goOn(replacing)).rejects.toThrow('invalid_grant');
  await goOn(byPage);
});
