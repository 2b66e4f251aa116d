/*
 * Checks how toggling groups, single participants and everybody changes the sets of ids. Small
 * builders make the groups, participants and assignments, and the tests share one set of rules.
 * These rules remember what a group has brought, so the order of the toggles within a test
 * matters.
 */
import { type Assignments, AssignmentRules } from './assignments';

/**
 * The type of the sub-groups is borrowed from makeGroup, because an arrow function with an
 * inferred type can't refer to its own result.
 */
const group = (id: string, ...subGroups: ReturnType<typeof makeGroup>[]) => makeGroup(id, subGroups);
function makeGroup(id: string, subGroups: { id: string }[]) {
  return { id, name: id, description: '', subGroups: subGroups as never[] };
}
const student = (id: string, ...groups: string[]) => ({ id, groups: groups.map((each) => ({ id: each })) });
const assigned = (groups: string[] = [], students: string[] = []): Assignments => ({
  groups: new Set(groups),
  students: new Set(students),
});

describe('entrusting participants to a staff member', () => {
  // Mia is in a group and in the one below it, so she must be counted once; Jonas is in none and
  // is reached only through everybody.
  const rules = new AssignmentRules(
    [group('workshop', group('kitchen')), group('garden')],
    [student('tom', 'workshop'), student('mia', 'workshop', 'kitchen'), student('aylin', 'kitchen'), student('jonas')],
  );

  it('takes a group with all below it, and gives back whom it has brought', () => {
    // Tom was there before, so the workshop brings only Mia and Aylin, and giving it back leaves
    // him. That uses up the memory: the next call with the same input removes Tom too.
    const some = rules.toggleGroup(assigned([], ['tom', 'jonas']), 'workshop');
    expect(some).toEqual(assigned(['workshop', 'kitchen'], ['tom', 'jonas', 'mia', 'aylin']));
    expect(rules.toggleGroup(some, 'workshop')).toEqual(assigned([], ['tom', 'jonas']));
    // A group that was taken earlier, in another window, goes with all its members.
    expect(rules.toggleGroup(some, 'workshop')).toEqual(assigned([], ['jonas']));

    // Here the workshop brings only itself and Tom, so the kitchen with its members survives.
    const kitchen = rules.toggleGroup(assigned(), 'kitchen');
    expect(rules.toggleGroup(rules.toggleGroup(kitchen, 'workshop'), 'workshop')).toEqual(kitchen);
  });

  it('counts a group only with all groups below it, whoever of its members is missing', () => {
    expect(rules.assignedGroups(assigned(['workshop']))).toEqual(new Set());
    const withoutMia = rules.toggleStudent(rules.toggleGroup(assigned(), 'workshop'), 'mia');
    expect(rules.assignedGroups(withoutMia)).toEqual(new Set(['workshop', 'kitchen']));
  });

  it('takes everybody and nobody', () => {
    const everybody = rules.toggleEverybody(assigned());
    expect(everybody).toEqual(assigned(['workshop', 'kitchen', 'garden'], ['tom', 'mia', 'aylin', 'jonas']));
    expect(rules.toggleEverybody(everybody)).toEqual(assigned());
    expect(new AssignmentRules([], []).isEverybodyAssigned(assigned())).toBe(false);
  });
});
