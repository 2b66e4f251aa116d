import type { CellKind } from '../cell-kinds/cell-kind';

export const signInListKind: CellKind = {
  isIn: ({ listContent }) => listContent.length > 0,
  load: () => import('./sign-in-lists.component').then((m) => m.SignInListsComponent),
};
