/** Place and size of a box, in percent of the picture it lies on. */
export class BoxLocation {
  constructor(
    readonly x: number,
    readonly y: number,
    readonly width: number,
    readonly height: number,
  ) {}
}
