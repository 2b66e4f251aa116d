/*
 * Registers the admin routes for staff ("user") and participants ("student"), for their groups and
 * roles, and for login cards. One registry, opened over the shared store, is handed to the route
 * functions, which run once for each kind and path. A handler looks up the record, lets the
 * registry's checks throw a Refusal, and only then puts the whole changed record back. Persons
 * hold copies of their groups' names, so a change to a group has to be carried on to its members.
 * Changes that touch several records run in a store transaction.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { GroupRecord, GroupRequest } from '../../app/model/mappers/records/group.record';
import type { UserCreateRequest, UserUpdateRequest } from '../../app/model/mappers/records/user.record';
import { type PasswordPolicy, validatePassword } from '../../app/core/resources/people/password-policy';
import type { RoleRecord } from '../../app/model/users/user-details';
import type { CardRequest } from '../../app/core/resources/people/user-management.service';
import { LearningPaths } from '../learning/learning-paths';
import { cardDocument, issueCard, qrPicture, revokeCard } from '../people/login-cards';
import { isManager } from '../people/access';
import { entrustedPerson, forgetAssignments, newPerson, type Person, personSeenBy } from '../people/people';
import { rememberBoard } from '../people/private-boards';
import { found, Refusal } from '../store/refusal';
import { fields } from '../store/schema';
import type { Services } from '../server';

interface OfPerson {
  Params: { id: string };
}

/** A group stands for itself; the tree is built when it is read. */
interface StoredGroup extends Omit<GroupRecord, 'subGroups'> {
  /**
   * Puts the group into one of two separate trees; only people of the same kind are given it.
   */
  kind: Person['kind'];
  /**
   * Missing for a group at the top. It has to be undefined and not an empty text, because
   * subGroups compares it with undefined.
   */
  parentGroupId?: string;
}

/** What the application checks a new password against, and this service again. */
const passwordPolicy: PasswordPolicy = { minlength: 8, digits: 1, notUsername: true };

/** Users, participants, their groups and roles. People log in here without passwords, so none is stored. */
export function peopleRoutes(core: FastifyInstance, services: Services): void {
  // Opened once, so both kinds go through the same checks over the same records.
  const registry = openRegistry(services);
  core.get('/admin/users/password/policy', () => passwordPolicy);
  // Only the text "1" asks for participants' roles. Any other value, or none, gives those of
  // staff.
  core.get<{ Querystring: { GroupType?: string } }>('/admin/roles', ({ query }) =>
    registry.roleRecords(query.GroupType === '1' ? 'student' : 'user'),
  );
  // Being async matters: Fastify ends the request when the promise resolves, whereas a plain
  // function that returned undefined would leave it open.
  core.post('/admin/sync', async () => undefined);

  for (const [kind, path] of [
    ['user', '/admin/users'],
    ['student', '/admin/students'],
  ] as const) {
    personRoutes(core, registry, kind, path);
    membershipRoutes(core, registry, path);
    loginRoutes(core, registry, path, services);
  }
  // Outside the loop, so these routes exist under /admin/users alone.
  userRoutes(core, registry, services);
  groupRoutes(core, registry, 'user', '/admin/groups');
  groupRoutes(core, registry, 'student', '/admin/student-groups');
}

type Registry = ReturnType<typeof openRegistry>;

/** The records, and what holds for all changes. */
function openRegistry({ store }: Services) {
  // Both kinds share this collection and are told apart by `kind`, so a lookup by id alone can
  // yield either.
  const people = store.records<Person>('people');
  const groups = store.records<StoredGroup>('groups');
  const roles = store.records<RoleRecord & { kind: Person['kind'] }>('roles');

  // Names are compared without regard to case and across both kinds: "Anna" is refused while a
  // participant is called "anna". `ownId` leaves the person being changed out of the comparison;
  // without it nobody is left out.
  const refuseTakenName = (username: string, ownId?: string) => {
    const isTaken = people.all().some((person) => person.id !== ownId && person.username.toLowerCase() === username.toLowerCase());
    if (isTaken) throw new Refusal(409, 'Der Benutzername existiert bereits.');
  };
  // An empty list of faults means the password passes; otherwise all faults go into one message.
  const refuseWeakPassword = (person: Pick<Person, 'username' | 'eMail'>, password: string) => {
    const faults = validatePassword(person, password, passwordPolicy);
    if (faults.length) throw new Refusal(400, `Das Passwort für „${person.username}“ geht nicht. ${faults.join(' ')}`);
  };
  // Takes the asker along with the id, since who may change a person depends on both. Handlers
  // call it before they write, and they go on without a check for a missing person.
  const changeable = ({ asker, params }: Pick<FastifyRequest<OfPerson>, 'asker' | 'params'>) => entrustedPerson(store, params.id, asker);
  /** Whoever looks after a group looks after its new members, too. */
  const entrust = ({ id, groups: now }: Person, before: Person['groups']): void => {
    // Only groups that are new count: with group 1 before and groups 1 and 2 now, joined holds 2.
    // Groups that were left play no part here.
    const joined = now.filter((group) => before.every((former) => former.id !== group.id)).map((group) => group.id);
    // Assignments are kept with the carer and not with the person, so every member of staff is
    // looked through. Whoever has the id already is skipped, which keeps the list free of
    // duplicates.
    for (const carer of people.where('kind', 'user'))
      if (carer.assignedGroupIds.some((groupId) => joined.includes(groupId)) && !carer.assignedStudentIds.includes(id))
        people.put({ ...carer, assignedStudentIds: [...carer.assignedStudentIds, id] });
  };
  /** @param kind whom the groups have to be for: those of staff may be given more rights */
  const groupReferences = (ids: string[], kind?: Person['kind']) =>
    ids.map((groupId) => {
      // One id that is unknown, or of the wrong kind when a kind is given, refuses the whole list.
      const group = groups.get(groupId);
      if (!group || (kind && group.kind !== kind)) throw new Refusal(404, 'Eine der Gruppen gibt es nicht mehr.');
      // The person keeps this short copy, not the group itself. It goes stale when the group
      // changes, which is why the group's PUT builds it anew.
      const { id, name, studentGridTemplateId } = group;
      return { id, name, studentGridTemplateId };
    });
  /** Participants never get the roles of staff. */
  const roleRecords = (kind: Person['kind'], isWanted: (role: RoleRecord) => boolean = () => true) =>
    roles
      .where('kind', kind)
      .filter(isWanted)
      .map(({ id, name, path }) => ({ id, name, path }));

  return { store, people, groups, roles, refuseTakenName, refuseWeakPassword, changeable, entrust, groupReferences, roleRecords };
}

/** Their data. */
function personRoutes(core: FastifyInstance, registry: Registry, kind: Person['kind'], path: string): void {
  const { store, people, refuseTakenName, refuseWeakPassword, changeable, entrust, groupReferences, roleRecords } = registry;
  // The query value is text, so only "true" hides people who are disabled.
  core.get<{ Querystring: { OnlyEnabled?: string } }>(path, ({ query, asker }) =>
    people
      .where('kind', kind)
      .filter((person) => person.enabled || query.OnlyEnabled !== 'true')
      .map((person) => personSeenBy(asker, person)),
  );

  // Shared by the plain and the invited way in. Both checks that can refuse, the name and the
  // groups, are done before the record is put.
  const create = (body: UserCreateRequest): Person => {
    refuseTakenName(body.username);
    // Takes out what is stored under another name or in another form, and drops the password, so
    // that `values` can be spread into the record.
    const {
      roles: paths,
      groups: groupIds = [],
      rights,
      email,
      dynamicViewMode,
      password: _,
      isPasswordTemporary: _temporary,
      ...values
    } = body;
    // `id` and `kind` come after the spread, so a body can't set them. Role paths that fit no role
    // of this kind fall away silently, whereas an unknown group refuses the request.
    const person = people.put(
      newPerson({
        ...values,
        id: crypto.randomUUID(),
        kind,
        eMail: email ?? null,
        roles: roleRecords(kind, (role) => paths?.includes(role.path)),
        groups: groupReferences(groupIds, kind),
        rights: (rights ?? []).map((id) => ({ id })),
        enableDynamicMode: dynamicViewMode ?? null,
      }),
    );
    // With no groups before, all of the new person's groups count as joined.
    entrust(person, []);
    return person;
  };
  // Names no password, because an invitation and an update use the same schema and bring none.
  const newPersonBody = { schema: { body: fields({ username: 'string', firstName: 'string', lastName: 'string' }) } };
  core.post<{ Body: UserCreateRequest }>(path, newPersonBody, ({ body }) => {
    // Judged before anything is stored; `create` then leaves the password out of the record.
    refuseWeakPassword({ username: body.username, eMail: body.email ?? null }, body.password);
    return create(body);
  });
  // Whoever is invited chooses a password himself.
  core.post<{ Body: UserCreateRequest }>(`${path}/invite`, newPersonBody, ({ body }) => create(body));

  // Inside the update handler `kind` is declared again from the stored person, so the kind of the
  // path is looked at here.
  const areStaff = kind === 'user';
  core.put<OfPerson & { Body: UserUpdateRequest }>(`${path}/:id`, newPersonBody, async (request) => {
    const { email, ...values } = request.body;
    // Staff who aren't managers may change two lists of another member of staff and nothing else;
    // all other values they send are ignored.
    if (areStaff && !isManager(request.asker)) {
      // Whoever only looks after participants says who else does. He hasn't seen all that he sends back.
      const known = found(people.get(request.params.id));
      // A list that is left out keeps its stored value, while an empty one clears it.
      const { assignedStudentIds = known.assignedStudentIds, assignedGroupIds = known.assignedGroupIds } = values;
      people.put({ ...known, assignedStudentIds, assignedGroupIds });
      return;
    }
    const person = changeable(request);
    // Passing the own id lets somebody save his data without changing his name.
    refuseTakenName(values.username, person.id);
    // What a request leaves out is unset.
    const unset = { picturePath: null, studentTemplateId: null, externalId: null, jumpToActivePage: null, enableDynamicMode: null };
    // What has requests of its own stays, whatever was sent.
    const { id, kind, roles, groups, rights, cardVersion, hasQrLogin } = person;
    // Spread after `values`, so it wins. A body with `groups` changes nothing there, while one
    // without `picturePath` sets that to null through `unset`, which comes before `values`.
    const own = { id, kind, roles, groups, rights, cardVersion, hasQrLogin };
    // The put is evaluated first, so rememberBoard gets the record as it was and as it is now.
    rememberBoard(store, person, people.put({ ...person, ...unset, ...values, ...own, eMail: email ?? null }));
  });
}

/** Their roles and groups. */
function membershipRoutes(core: FastifyInstance, registry: Registry, path: string): void {
  const { people, changeable, entrust, roleRecords, groupReferences } = registry;
  const idList = { schema: { body: { type: 'array', items: { type: 'string' } } } };
  core.post<OfPerson & { Body: string[] }>(`${path}/:id/roles`, idList, async (request) => {
    const person = changeable(request);
    // Adds only roles that fit the person's kind and aren't held yet: someone with role a who is
    // sent a and b gains b. Unknown ids are passed over.
    const added = roleRecords(person.kind, (role) => request.body.includes(role.id) && person.roles.every(({ id }) => id !== role.id));
    people.put({ ...person, roles: [...person.roles, ...added] });
  });
  core.delete<OfPerson & { Body: string[] }>(`${path}/:id/roles`, idList, async (request) => {
    const person = changeable(request);
    people.put({ ...person, roles: person.roles.filter(({ id }) => !request.body.includes(id)) });
  });
  core.post<OfPerson & { Body: string[] }>(`${path}/:id/groups`, idList, async (request) => {
    const person = changeable(request);
    // Groups that are sent again are taken out first, so they come back as fresh copies and not
    // twice.
    const others = person.groups.filter(({ id }) => !request.body.includes(id));
    // `person` still has the groups from before the put, which entrust needs to tell which ones
    // are new.
    entrust(people.put({ ...person, groups: [...others, ...groupReferences(request.body, person.kind)] }), person.groups);
  });
  core.delete<OfPerson & { Body: string[] }>(`${path}/:id/groups`, idList, async (request) => {
    const person = changeable(request);
    // Nobody joins a group here, so there is nothing to entrust.
    people.put({ ...person, groups: person.groups.filter(({ id }) => !request.body.includes(id)) });
  });
}

/** Their passwords and login cards. */
function loginRoutes(core: FastifyInstance, registry: Registry, path: string, services: Services): void {
  const { store, people, refuseWeakPassword, changeable } = registry;
  core.put<OfPerson & { Body: { password: string } }>(
    `${path}/:id/password`,
    { schema: { body: fields({ password: 'string' }) } },
    async (request) => {
      const person = changeable(request);
      refuseWeakPassword(person, request.body.password);
      // Of the new password nothing is kept. What changes in the record is `cardVersion`, say from
      // 3 to 4, a value that the general update leaves alone.
      people.put({ ...person, cardVersion: person.cardVersion + 1 });
    },
  );
  // Looks the person up only so that a refusal reaches the asker; `void` keeps the record out of
  // the answer.
  core.post<OfPerson>(`${path}/:id/password/action/reset`, async (request) => void changeable(request));

  core.post<{ Body: CardRequest[] }>(
    `${path}/card`,
    { schema: { body: { type: 'array', items: fields({ id: 'string' }) } } },
    async ({ body, asker }, reply) => {
      // All or none: a new card ends the old one, and nobody would get the new one after a refusal.
      const cards = store.transaction(() =>
        body.map(({ id, label, password, generateRandomPassword }) => {
          const person = changeable({ asker, params: { id } });
          // A password that is to be generated isn't in the request, so there is nothing to judge.
          if (!generateRandomPassword) refuseWeakPassword(person, password);
          // An empty label falls back to the username, too.
          return { label: label || person.username, link: issueCard(services, person) };
        }),
      );
      // Drawn after the transaction, whose callback runs synchronously and couldn't wait for the
      // document.
      return reply.type('application/pdf').send(await cardDocument(cards));
    },
  );
}

/** What participants lack. */
function userRoutes(core: FastifyInstance, registry: Registry, services: Services): void {
  const { store, people, refuseWeakPassword, changeable } = registry;
  // Needed only for the allocations that go when a person is removed.
  const { allocations } = new LearningPaths(store);
  core.post<OfPerson & { Body: { password?: string } | null }>('/admin/users/:id/qr-login', async (request, reply) => {
    const person = changeable(request);
    // The body may be null and the password missing; then a card is issued without this check.
    if (request.body?.password) refuseWeakPassword(person, request.body.password);
    return reply.type('image/png').send(await qrPicture(issueCard(services, person)));
  });
  core.delete<OfPerson>('/admin/users/:id/qr-login', async (request) => revokeCard(store, changeable(request)));
  core.delete<OfPerson>('/admin/users/:id/remove', async (request) => {
    const person = changeable(request);
    if (person.id === request.asker.id) throw new Refusal(409, 'Sie können sich nicht selbst löschen.');
    // Person, card and allocations go together or not at all.
    store.transaction(() => {
      rememberBoard(store, person);
      revokeCard(store, person);
      people.remove(person.id);
      for (const { id } of allocations.where('studentGuid', person.id)) allocations.remove(id);
      // Gets no id, only the store, so it is called once the record is gone.
      forgetAssignments(store);
    });
  });
}

/** Groups, each with those below it. */
function groupRoutes(core: FastifyInstance, registry: Registry, kind: Person['kind'], path: string): void {
  const { store, people, groups, groupReferences } = registry;
  // Starts with undefined for the top groups and calls itself with each group's id until none has
  // children. This ends because no group can come to lie below itself: a new one has a fresh id,
  // and an update can't change the parent.
  const subGroups = (parentId: string | undefined): GroupRecord[] =>
    groups
      .where('kind', kind)
      .filter((group) => group.parentGroupId === parentId)
      .map(({ kind: _, parentGroupId: _parent, ...group }) => ({ ...group, subGroups: subGroups(group.id) }));
  // Picks the fields one by one, so an `id`, `kind` or `parentGroupId` in the body never reaches a
  // stored group this way.
  const values = ({
    name,
    description,
    picturePath,
    rootGridId,
    studentGridTemplateId,
    jumpToActivePage,
    dynamicViewMode,
  }: GroupRequest) => ({
    name,
    description,
    picturePath,
    rootGridId,
    studentGridTemplateId,
    jumpToActivePage,
    dynamicViewMode,
  });
  const body = { schema: { body: fields({ name: 'string' }) } };

  /** Who looks after participants changes their groups, and not those of staff. */
  const ownGroup = (id: string) => {
    // A group of the other kind is treated as if it didn't exist.
    const group = groups.get(id);
    return found(group?.kind === kind ? group : undefined);
  };
  // Groups have no list of members; membership is read from the people's own records.
  const membersOf = (groupId: string) => people.where('kind', kind).filter(({ groups }) => groups.some(({ id }) => id === groupId));

  core.get(path, () => subGroups(undefined));
  core.post<{ Body: GroupRequest }>(path, body, async (request) => {
    const { parentGroupId } = request.body;
    // Called for its refusal only, so that no group is put below one that is missing or of the
    // other kind.
    if (parentGroupId) ownGroup(parentGroupId);
    // An empty parent id becomes undefined, or the group would show up nowhere in the tree.
    groups.put({ ...values(request.body), id: crypto.randomUUID(), kind, parentGroupId: parentGroupId || undefined });
  });
  core.put<OfPerson & { Body: GroupRequest }>(`${path}/:id`, body, async (request) => {
    const group = ownGroup(request.params.id);
    store.transaction(() => {
      rememberBoard(store, group, groups.put({ ...group, ...values(request.body) }));
      // Has to follow the put, as the copies are taken from the stored group and would otherwise
      // carry the old name.
      for (const person of membersOf(group.id)) people.put({ ...person, groups: groupReferences(person.groups.map(({ id }) => id)) });
    });
  });
  core.delete<OfPerson>(`${path}/:id`, async ({ params }) => {
    const group = ownGroup(params.id);
    // With A above B above C, deleting B puts C below A. If B was at the top, its parent is
    // undefined and C becomes a top group.
    store.transaction(() => {
      rememberBoard(store, group);
      // The groups below move up.
      for (const child of groups.where('parentGroupId', group.id)) groups.put({ ...child, parentGroupId: group.parentGroupId });
      for (const person of membersOf(group.id)) people.put({ ...person, groups: person.groups.filter(({ id }) => id !== group.id) });
      groups.remove(group.id);
      forgetAssignments(store);
    });
  });
  // An unknown group gives an empty list and no refusal.
  core.get<OfPerson>(`${path}/:id/member`, ({ params, asker }) => membersOf(params.id).map((person) => personSeenBy(asker, person)));
}
