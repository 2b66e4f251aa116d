import { Content } from './content';

/** A list in which participants sign in. */
export class ListContent extends Content {
  constructor(
    readonly listId: number,
    readonly name: string,
  ) {
    super('ListContent');
  }
}
