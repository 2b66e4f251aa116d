interface GroupInTree {
  parentGroup?: { id: unknown } | null;
  subGroups?: unknown;
  members?: unknown;
}

/** All groups of a tree, each before those in it. */
export function allGroups<T extends { subGroups: readonly T[] }>(tree: readonly T[]): T[] {
  return tree.flatMap((group) => [group, ...allGroups(group.subGroups)]);
}

/** The groups in another one; without one, those at the top. */
export function groupsIn<T extends { id: unknown; subGroups: readonly T[] }>(
  tree: readonly T[],
  parentId: T['id'] | undefined,
): readonly T[] {
  return parentId === undefined ? tree : (allGroups(tree).find(({ id }) => id === parentId)?.subGroups ?? []);
}

/**
 * What to send of a group that was changed: parent and sub-groups hold each other, which JSON can't write.
 * A group read as part of a tree doesn't know its parent; then no parent is sent and the group stays in its place.
 */
export function ownFields(group: GroupInTree): object {
  const { parentGroup, subGroups: _subGroups, members: _members, ...fields } = group;
  return parentGroup ? { ...fields, parentGroupId: parentGroup.id } : fields;
}
