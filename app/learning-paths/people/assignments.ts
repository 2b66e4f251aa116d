import type { Group } from '../../model/users/group';
import type { UserDetails } from '../../model/users/user-details';

/** Who is entrusted to a staff member, by id. */
export interface Assignments {
  readonly groups: ReadonlySet<string>;
  readonly students: ReadonlySet<string>;
}

interface GroupReach {
  /** The group and all groups below it. */
  readonly groups: readonly string[];
  /** The members of any of these. */
  readonly students: readonly string[];
}

/**
 * What it means to entrust a group or everybody to a staff member. Who belongs where is found out once: an organisation may
 * have thousands of participants.
 */
export class AssignmentRules {
  private readonly reaches = new Map<string, GroupReach>();
  /** What a group has brought since somebody took it: what was entrusted before stays when it is given back at once. */
  private readonly brought = new Map<string, GroupReach>();
  private readonly everybody: GroupReach;

  constructor(groups: readonly Group[], students: readonly Pick<UserDetails, 'id' | 'groups'>[]) {
    const members = new Map<string, string[]>();
    for (const student of students) for (const { id } of student.groups) members.set(id, (members.get(id) ?? []).concat(student.id));
    for (const group of groups) this.addReach(group, members);
    this.everybody = { groups: [...this.reaches.keys()], students: students.map(({ id }) => id) };
  }

  /** All groups that are entrusted with everything below them. */
  assignedGroups({ groups }: Assignments): ReadonlySet<string> {
    return new Set([...this.reaches].filter(([, reach]) => reach.groups.every((id) => groups.has(id))).map(([id]) => id));
  }

  isEverybodyAssigned({ students }: Assignments): boolean {
    return this.everybody.students.length > 0 && this.everybody.students.every((id) => students.has(id));
  }

  toggleGroup(assignments: Assignments, groupId: string): Assignments {
    const reach = this.reaches.get(groupId);
    if (!reach) return assignments;
    const { groups, students } = assignments;
    if (this.assignedGroups(assignments).has(groupId)) {
      const brought = this.brought.get(groupId) ?? reach;
      this.brought.delete(groupId);
      return { groups: without(groups, brought.groups), students: without(students, brought.students) };
    }
    this.brought.set(groupId, {
      groups: reach.groups.filter((id) => !groups.has(id)),
      students: reach.students.filter((id) => !students.has(id)),
    });
    return { groups: withAll(groups, reach.groups), students: withAll(students, reach.students) };
  }

  toggleEverybody(assignments: Assignments): Assignments {
    // Who is disabled for a while isn't among them, and stays entrusted as he was.
    const change = this.isEverybodyAssigned(assignments) ? without : withAll;
    return { groups: change(assignments.groups, this.everybody.groups), students: change(assignments.students, this.everybody.students) };
  }

  /** One participant alone; his groups stay as they are. */
  toggleStudent({ groups, students }: Assignments, id: string): Assignments {
    return { groups, students: (students.has(id) ? without : withAll)(students, [id]) };
  }

  private addReach({ id, subGroups }: Group, members: ReadonlyMap<string, readonly string[]>): GroupReach {
    const below = subGroups.map((group) => this.addReach(group, members));
    const reach: GroupReach = {
      groups: [id, ...below.flatMap(({ groups }) => groups)],
      students: [...new Set([...(members.get(id) ?? []), ...below.flatMap(({ students }) => students)])],
    };
    this.reaches.set(id, reach);
    return reach;
  }
}

function withAll(ids: ReadonlySet<string>, added: readonly string[]): ReadonlySet<string> {
  return new Set([...ids, ...added]);
}

function without(ids: ReadonlySet<string>, removed: readonly string[]): ReadonlySet<string> {
  const gone = new Set(removed);
  return new Set([...ids].filter((id) => !gone.has(id)));
}
