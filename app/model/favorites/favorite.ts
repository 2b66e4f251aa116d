/** A board that staff keep at hand. */
export class Favorite {
  constructor(
    readonly id: number,
    readonly name: string,
    readonly gridId: number,
  ) {}
}
