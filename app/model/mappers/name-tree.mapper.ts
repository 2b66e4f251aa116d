/*
 * Converts the tree of panel names by recursion through `readEach`, so a child that fails is
 * logged and left out with its whole subtree while its siblings stay. Missing `children` become an
 * empty list beforehand, which keeps leaves out of the log.
 */
import { NameTreeNode } from '../board/name-tree-node';
import { type Incomplete, given, readEach, readMoment } from './reading';
import type { NameTreeRecord } from './records/name-tree.record';

export function fromNameTreeDto(record: Incomplete<NameTreeRecord>): NameTreeNode {
  return new NameTreeNode(
    given(record.id, 0, 'panel id in the name tree'),
    record.name ?? '',
    record.isHit ?? false,
    // A panel that never changed doesn't count as new.
    record.lastSignificantChange ? readMoment(record.lastSignificantChange) : new Date(0),
    record.newPanelMarkTime ?? 0,
    readEach(record.children ?? [], 'panels in the name tree', fromNameTreeDto),
    record.navigationGridId ?? undefined,
  );
}
