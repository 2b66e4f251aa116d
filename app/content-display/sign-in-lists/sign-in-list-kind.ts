/*
 * Ties cells with at least one list to a component loaded on demand, handing the lists in and
 * passing its finished results back out.
 */
import type { CellKind } from '../cell-kinds/cell-kind';
import type { SignInListsComponent } from './sign-in-lists.component';

export const signInListKind: CellKind<SignInListsComponent> = {
  isIn: ({ listContent }) => listContent.length > 0,
  load: () => import('./sign-in-lists.component').then((m) => m.SignInListsComponent),
  inputs: ({ listContent }) => ({ lists: listContent }),
  outputs: ({ finsishListEntry }) => ({ toastFinished: () => finsishListEntry.emit(true) }),
};
