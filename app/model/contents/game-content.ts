/*
 * A url and a name, tagged 'GameContent' among a cell's contents.
 */
import { Content } from './content';

export class GameContent extends Content {
  constructor(
    readonly url: string,
    readonly name: string,
  ) {
    super('GameContent');
  }
}
