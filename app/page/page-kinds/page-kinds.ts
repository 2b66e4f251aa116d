import { InjectionToken, type Provider, type Type, inject } from '@angular/core';
import type { PageKind } from './page-kind';

/** In the order in which they are asked; their answers are sent in this order, too. */
const pageKinds: readonly Type<PageKind>[] = [];

export const PAGE_KINDS = new InjectionToken<readonly PageKind[]>('PAGE_KINDS');

export function providePageKinds(): Provider[] {
  return [...pageKinds, { provide: PAGE_KINDS, useFactory: () => pageKinds.map((kind) => inject(kind)) }];
}
