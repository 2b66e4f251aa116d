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
 * What to send of a group that was changed: all that the service gave of it, for it may forget or refuse the rest. Only the
 * way back to the parent, which JSON can't write, becomes its id. A group read as part of a tree doesn't know its parent; then
 * none is sent and the group stays in its place.
 */
export function wholeGroup(group: object): object {
  const { parentGroup, ...fields }: { parentGroup?: { id: unknown } | null } = group;
  return parentGroup ? { ...fields, parentGroupId: parentGroup.id } : fields;
}
