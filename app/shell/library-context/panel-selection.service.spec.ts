/*
 * Runs the selection against a fixed name tree and a dialog that picks at once. The three cases
 * differ only in the picked id, which decides whether children are found.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of } from 'rxjs';
import { PanelService } from '../../core/boards/panel.service';
import { PANEL_SEARCH_DIALOG } from '../../core/boards/panel-search-dialog';
import { Dialogs } from '../../core/dialogs/dialogs';
import { NameTreeNode } from '../../model/board/name-tree-node';
import { PanelSelectionService } from './panel-selection.service';

/**
 * Only id, name and children matter to these tests; the other arguments are fillers.
 */
const node = (id: number, name: string, ...children: NameTreeNode[]) =>
  new NameTreeNode(id, name, true, new Date(), 0, children, undefined);

// Topf has nothing below it and is no folder; Regal holds Teller and is one. Teller itself must
// not appear, since only direct children are given.
it.each([
  [
    'with the panels behind it',
    5,
    [
      { id: 6, name: 'Topf', isFolder: false, parent: 5 },
      { id: 7, name: 'Regal', isFolder: true, parent: 5 },
    ],
  ],
  ['alone when nothing is behind it', 6, []],
  ['alone when it does not belong to the learning contents', 1, []],
])('gives the picked panel %s', async (_, id, children) => {
  // Panel 1 does have a child, Suppe, but under another root than Lernsystem, so its answer must
  // stay without children.
  const kitchen = node(5, 'Küche', node(6, 'Topf'), node(7, 'Regal', node(8, 'Teller')));
  const getNameTree = () => of([node(1, 'Essen', node(2, 'Suppe')), node(0, 'Lernsystem', kitchen)]);
  TestBed.configureTestingModule({
    providers: [
      { provide: PanelService, useValue: { getNameTree } },
      { provide: PANEL_SEARCH_DIALOG, useValue: undefined },
      { provide: Dialogs, useValue: { open: () => of({ panel: { id, name: 'Küche' } }) } },
    ],
  });
  expect(await firstValueFrom(TestBed.inject(PanelSelectionService).selectPanel())).toEqual({ id, name: 'Küche', children });
});
