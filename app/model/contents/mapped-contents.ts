import type { CompositionContent } from './composition-content';

/** Several contents, by their content reference. */
export class MappedContents {
  constructor(readonly mappedContents: Map<number, CompositionContent>) {}
}
