import { signInListKind } from '../sign-in-lists/sign-in-list-kind';
import type { CellKind } from './cell-kind';

/** In the order in which a cell shows them. */
export const cellKinds: readonly CellKind[] = [signInListKind];
